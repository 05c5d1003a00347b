/**
 * The choices of the administration's forms and filters. Pages drop the rows that they don't offer:
 * the first, whose empty value asks for a choice, and "All".
 */

export type TextOption = { label: string; value: string; selected?: boolean };

/** Options whose label is their value. */
const named = (...names: string[]): TextOption[] =>
  names.map((name) => ({ label: name, value: name }));

const SELECT_GRADE = { label: "Select Grade", value: "" };
const SELECT_SUBJECT = { label: "Select Subject", value: "" };

export const GRADE_OPTIONS: TextOption[] = [
  SELECT_GRADE,
  ...named("All", "Pre-Nursery", "Nursery", "KG"),
  ...named("1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12"),
  ...named("A-Level", "O-Level", "Generic", "GCSE"),
];

export const SUBJECT_OPTIONS: TextOption[] = [
  SELECT_SUBJECT,
  ...named(
    "All",
    "Aptitude Test",
    "Biology",
    "Chemistry",
    "Computer",
    "Computer Certification",
    "Computer Science",
    "Dari",
    "English",
    "Geography",
    "Geology",
    "General Pedagogy",
    "Global Perspectives",
    "History",
    "Islamiyat",
    "Literacy",
    "Mathematics",
    "Mathematics Foundation",
    "Numeracy",
    "Pakistan Studies",
    "Pashto",
    "Past paper",
    "Physics",
    "Professional development",
    "Science",
    "Sindhi",
    "Social Studies",
    "Sociology",
    "Tarjumat ul Ambrel",
    "Urdu",
  ),
];

// The partner brand's classes

export const GCSE_GRADE_OPTIONS: TextOption[] = [
  SELECT_GRADE,
  { label: "GCSE", value: "GCSE", selected: true },
];

export const MATHS_STRAND_OPTIONS: TextOption[] = [
  SELECT_SUBJECT,
  ...named(
    "Algebra",
    "Geometry",
    "Mathematics Foundation",
    "Number",
    "Probability and Statistics",
    "Ratio and Proportion",
  ),
];

// The classes of the religious-studies edition

export const GENERIC_GRADE_OPTIONS: TextOption[] = [
  { label: "Generic", value: "Generic", selected: true },
];

export const RELIGIOUS_SUBJECT_OPTIONS: TextOption[] = [
  { label: "Ambrel", value: "Ambrel", selected: true },
];

export const CLASS_STATUS_OPTIONS: TextOption[] = [
  { label: "Class Status", value: "" },
  { label: "Active", value: "1" },
  { label: "Inactive", value: "0" },
];

// Users

export const ADMIN_ROLE_OPTIONS: TextOption[] = [
  { label: "Campus Admin", value: "campusadmin" },
  { label: "Principal", value: "principal" },
];

export const USER_ROLE_OPTIONS: TextOption[] = [
  { label: "Learner", value: "learner" },
  { label: "Teacher", value: "teacher" },
  ...ADMIN_ROLE_OPTIONS,
];

export const CMS_ROLE_OPTIONS: TextOption[] = [
  { label: "Content Developer", value: "cd" },
  { label: "Content Reviewer", value: "cr" },
  { label: "Master Reviewer", value: "cr3" },
];

/** The authoring roles that a campus offers. The content service knows its reviewers as "cr1". */
export const CMS_ROLE_SET_OPTIONS: TextOption[] = [
  { label: "Content Developer and Content Reviewer", value: "cd,cr" },
  {
    label: "Content Developer, Content Reviewer and Master Reviewer",
    value: "cd,cr1,cr3",
  },
];

/** The field that a search looks in. */
export const USER_SEARCH_TYPE_OPTIONS: TextOption[] = [
  { label: "Username", value: "username" },
  { label: "Full Name", value: "fullname" },
  { label: "Email", value: "email" },
];

/** When a learner has time for online classes. */
export const TIME_SLOT_OPTIONS: TextOption[] = [
  { label: "8 AM to 10 AM", value: "08:00-10:00" },
  { label: "10 AM to 12 PM", value: "10:00-12:00" },
  { label: "12 PM to 2 PM", value: "12:00-14:00" },
  { label: "2 PM to 4 PM", value: "14:00-16:00" },
  { label: "4 PM to 6 PM", value: "16:00-18:00" },
  { label: "6 PM to 8 PM", value: "18:00-20:00" },
];

// Downloads

export const EnumDownloadFilterStatus = {
  All_STATUS: "0",
  NOT_DOWNLOADED: "1",
  DOWNLOADING: "2",
  DOWNLOADED: "3",
} as const;

export const DOWNLOAD_STATUS_OPTIONS: TextOption[] = [
  { label: "All", value: EnumDownloadFilterStatus.All_STATUS },
  { label: "Not Downloaded", value: EnumDownloadFilterStatus.NOT_DOWNLOADED },
  { label: "Downloading", value: EnumDownloadFilterStatus.DOWNLOADING },
  { label: "Downloaded", value: EnumDownloadFilterStatus.DOWNLOADED },
];

/** How often a class event takes place. */
export const EnumRepeatType = { NoRepeat: 0, Daily: 1, Weekly: 2, Custom: 3 } as const;

/** The workbook that shows how classes are imported. */
export const SAMPLE_CLASSES_FILE = {
  name: "sample_classes_quillmoor.xlsx",
  path: "/sample_files/sample_classes_quillmoor.xlsx",
};
