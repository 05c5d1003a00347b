/*
 * Holds the schools that a visitor can choose during sign-up and the grades for the exams. The
 * names are kept as long texts per city and are taken apart once, when the module loads: runs of
 * white space become one space, which undoes the line breaks, and the text is then cut at each
 * comma followed by a space. "Eastern Markhor", a line break and "Public School" thus become one
 * name, and Larkana's text gives six entries. A name must not contain a comma itself, or it would
 * be cut in two. Each entry carries its province and city.
 */
import { getLang } from "../core/language";

/** Stands for a school that is not in the list. */
export const OTHER_SCHOOL = "other";

/** Province, city and the names of its schools, which are invented: a deployment has its own. */
const SCHOOLS = [
  [
    "Punjab",
    "Lahore",
    `Green Inkwell School, Gentle Inkwell Academy, Merry Deodar High School, Eastern Markhor
    Public School, Ivory Kingfisher Grammar School, Little Heron Girls School, White Inkwell
    Boys School, Sunny Cedar Model School, Great Valley School, Golden Saffron Academy, Amber
    Caravan High School, Ivory Poplar Public School, Seven Courtyard Grammar School, High Ibex
    Girls School, High Beacon Boys School, Brave Willow Model School, Scarlet Ibex School,
    Steady Banyan Academy`,
  ],
  [
    "Punjab",
    "Faisalabad",
    `Southern Valley High School, Eastern Poplar Public School, Red Anchor Grammar School, Blue
    Jasmine Girls School, Great Meadow Boys School, Azure Minaret Model School, Morning Beacon
    School, Blue Fountain Academy, Winding Cedar High School, Gentle Meadow Public School, Clear
    Meadow Grammar School, Emerald Beacon Girls School, Hidden Beacon Boys School, Emerald Brook
    Model School`,
  ],
  [
    "Punjab",
    "Rawalpindi",
    `Quiet Inkwell School, Morning Compass Academy, Eastern Pebble High School, High Minaret
    Public School, High Lotus Grammar School, Clear Canal Girls School, White Meadow Boys
    School, Ivory Almond Model School, Great Ridge School, Green Lotus Academy, Crimson Anchor
    High School, Red Slate Public School, Hidden Bridge Grammar School, Golden Cedar Girls
    School`,
  ],
  [
    "Punjab",
    "Multan",
    `Southern Poplar Boys School, Blue Compass Model School, Twin Ridge School, Green Sparrow
    Academy, Amber Compass High School, Twin Almond Public School, Copper Courtyard Grammar
    School, Old Sparrow Girls School, Clear Brook Boys School, Amber Juniper Model School,
    Northern Willow School, Little Ibex Academy`,
  ],
  [
    "Punjab",
    "Gujranwala",
    `Seven Heron High School, Great Caravan Public School, Blue Poplar Grammar School, High
    Terrace Girls School, Clear Banyan Boys School, Evening Meadow Model School, Azure Quill
    School, Amber Lantern Academy, Green Orchard High School, Hidden Slate Public School`,
  ],
  [
    "Punjab",
    "Sialkot",
    `Steady Lotus Grammar School, Steady Deodar Girls School, Misty Garden Boys School, Crimson
    Terrace Model School, Misty Kingfisher School, New Juniper Academy, Clear Valley High
    School, Steady Garden Public School, Azure Canal Grammar School`,
  ],
  [
    "Punjab",
    "Bahawalpur",
    `Rising Poplar Girls School, Eastern Cedar Boys School, Early Brook Model School, Rising Ibex
    School, Misty Compass Academy, Great Falcon High School, Copper Slate Public School, Painted
    Ridge Grammar School`,
  ],
  [
    "Islamabad Capital Territory",
    "Islamabad",
    `Blue Deodar Girls School, Steady Canal Boys School, Red Deodar Model School, Hidden Pebble
    School, Morning Harbour Academy, New Ridge High School, Western Mulberry Public School,
    White Lantern Grammar School, Winding Brook Girls School, Western Markhor Boys School,
    Silver Falcon Model School, Merry Jasmine School, Twin Mulberry Academy, Red Sparrow High
    School, Quiet Ridge Public School, Northern Markhor Grammar School`,
  ],
  [
    "Sindh",
    "Karachi",
    `Hidden Banyan Girls School, Eastern Deodar Boys School, Ivory Brook Model School, Northern
    Minaret School, Morning Almond Academy, Little Slate High School, Old Juniper Public School,
    Amber Slate Grammar School, Gentle Juniper Girls School, White Saffron Boys School, Morning
    Quill Model School, Golden Willow School, Crimson Sparrow Academy, Merry Harbour High
    School, Southern Quill Public School, Winding Saffron Grammar School, Southern Jasmine Girls
    School, Seven Juniper Boys School, Southern Sparrow Model School, Rising Orchard School,
    Western Saffron Academy, Early Lantern High School`,
  ],
  [
    "Sindh",
    "Hyderabad",
    `Misty Valley Public School, Misty Mulberry Grammar School, Brave Terrace Girls School,
    Silver Caravan Boys School, Quiet Terrace Model School, Evening Anchor School, New Banyan
    Academy, Quiet Valley High School, Bright Almond Public School, Copper Partridge Grammar
    School, Sunny Harbour Girls School, Green Fountain Boys School`,
  ],
  [
    "Sindh",
    "Sukkur",
    `Seven Terrace Model School, Emerald Courtyard School, Winding Harbour Academy, Little Garden
    High School, Golden Inkwell Public School, Evening Courtyard Grammar School, Winding Markhor
    Girls School, Merry Caravan Boys School`,
  ],
  [
    "Sindh",
    "Larkana",
    `Golden Jasmine Model School, Sunny Compass School, Scarlet Saffron Academy, Brave Lantern
    High School, Old Lantern Public School, Emerald Quill Grammar School`,
  ],
  [
    "Khyber Pakhtunkhwa",
    "Peshawar",
    `Copper Falcon Girls School, Copper Harbour Boys School, Northern Almond Model School,
    Evening Caravan School, Brave Heron Academy, Gentle Jasmine High School, Evening Bridge
    Public School, Silver Canal Grammar School, Bright Courtyard Girls School, Azure Falcon Boys
    School, New Anchor Model School, Seven Quill School, Azure Heron Academy, Old Bridge High
    School`,
  ],
  [
    "Khyber Pakhtunkhwa",
    "Abbottabad",
    `Red Fountain Public School, Gentle Canal Grammar School, Sunny Banyan Girls School, Merry
    Pebble Boys School, Crimson Lotus Model School, Old Minaret School, New Orchard Academy,
    Scarlet Bridge High School, Bright Kingfisher Public School`,
  ],
  [
    "Khyber Pakhtunkhwa",
    "Mardan",
    `Rising Pebble Grammar School, Sunny Lotus Girls School, Northern Cedar Boys School, Twin
    Ibex Model School, Rising Partridge School, Scarlet Garden Academy, Painted Garden High
    School`,
  ],
  [
    "Balochistan",
    "Quetta",
    `Crimson Partridge Public School, White Partridge Grammar School, Western Minaret Girls
    School, Early Anchor Boys School, Early Falcon Model School, Emerald Partridge School,
    Little Willow Academy, Brave Bridge High School, Early Willow Public School, Twin Orchard
    Grammar School, Scarlet Kingfisher Girls School`,
  ],
  [
    "Balochistan",
    "Gwadar",
    `Painted Heron Boys School, Ivory Fountain Model School, Bright Pebble School, Quiet Mulberry
    Academy, Bright Orchard High School, Green Inkwell School`,
  ],
];

/** A school is stored by its name; one name stands for two schools. */
export const SignupSchoolList = [
  ...SCHOOLS.flatMap(([province, city, names]) =>
    names
      .replace(/\s+/g, " ")
      .split(", ")
      .map((name) => ({ value: name, label: name, province, city })),
  ),
  {
    value: OTHER_SCHOOL,
    // A getter, so that the text is looked up whenever the label is read. A plain property would
    // keep the language in use when the module was loaded. Copying the entry with a spread reads
    // the label once and freezes it, so pass the object itself on. The entry stands last and has
    // no real place: a filter for the city "Lahore" would drop it, and code that narrows the list
    // has to keep it on purpose. Its value is what `validateExamEducationalInfo` compares with to
    // decide whether a name must be typed, so both use the one constant.
    get label() {
      return getLang("others");
    },
    province: "",
    city: "",
  },
];

/**
 * The grades are texts, in the order in which they are listed, and each serves as both value and
 * label: "9" becomes an option with value "9" and label "9". A strict comparison with the number 9
 * would fail, which matters next to `getSignupGradeTracks`, whose values keep whatever type the
 * server sent. The labels are the same in all languages, so they need no getter like the one
 * above. `validateExamEducationalInfo` asks only that a grade is there, not that it is one of
 * these four.
 */
export const ExamGradeOptions = ["9", "10", "11", "12"].map((grade) => ({
  value: grade,
  label: grade,
}));
