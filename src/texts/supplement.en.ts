/*
 * Holds English interface texts under fixed keys, and derives from those keys the type that
 * describes another language's supplement. Most keys are short identifiers, but a few are whole
 * sentences: one equals its own text, and one is a server message that is swapped for a different
 * wording. The same object therefore serves twice, as values at run time and as a list of keys at
 * compile time. Adding a key here also adds a demand on each language typed with Supplement whose
 * own table lacks it. The two imported tables are used only for their keys and are not loaded by
 * this code.
 */
import type english from "./en";
import type first from "./first.en";

/** Texts that pages look up beside the tables. */
const supplement = {
  "Get the Android app.": "Get the Android app.",
  certificate_not_found: "Certificate not found.",
  exit_full_screen: "Exit full screen",
  full_screen: "Full screen",
  hour: "Hour",
  is_user_different_institution_id_for_halvex:
    "This username/email doesn't exist on Halvex. Please use a different username/email to login",
  menu: "Menu",
  month: "Month",
  otp_auto_filled: "OTP auto-filled from SMS",
  otp_send_failed: "OTP could not be sent. Please try again.",
  part_not_loaded: "This could not be loaded.",
  file_in_work: "The file is there. The school is working on it.",
  search_country: "Search a country...",
  select_date: "Select Date",
  select_frequency: "Select Frequency",

  // Content types
  article: "Article",
  embed_tag: "Embed tag",
  factor_monsters: "Factor monsters",
  games: "Games",
  martian_multiples: "Martian multiples",
  mcq: "MCQ",
  others: "Others",
  puzzle: "Puzzle",
  sets_challenge: "Sets challenge",
  sheep_run: "Sheep run",
  sumo_mochi: "Sumo mochi",

  // Server messages: the key is the sentence that the server sends
  "A user with the given email already does not exists on our system":
    "A user with the given email does not exist on our system",

  // Signing up
  confirm: "Confirm",
  enter_school_name: "Enter School Name",
  select_school: "Select School",

  // Downloads
  cancel_download: "Cancel Download",
  pause_download: "Pause Download",
  resume_download: "Resume Download",
  toggle_downloads: "Toggle Maximize/Minimize Downloads.",

  // Handing in an assignment
  attachments_count: "{{count}} attachments",
  files_not_uploaded: "Not uploaded yet:",
  one_attachment: "1 attachment",
  submit_attachments: '{{attachments}} will be submitted for "{{title}}".',
  submit_attachments_and_comment:
    '{{attachments}} with comment "{{comment}}" will be submitted for "{{title}}".',
  submit_comment_alone:
    'You didn\'t attach work for "{{title}}", so your teacher will just see your comment "{{comment}}"',
  submit_your_work: "Submit your work?",

  // Assignments and their calendar
  attempt_on: "Attempt On",
  back_to_main_view: "Back to main view",
  calendar_day: "Day",
  calendar_month: "Month",
  calendar_week: "Week",
  download_schedule: "Download Schedule",
  due_on: "Due On",
  instructions: "Instructions",
  no_assignments_due_today: "No assignments due today!",
  schedule_date: "Schedule On",

  // Online classes
  back_to_calendar: "Back to Calendar",
  class_time: "TIME",
  copied: "Copied!",
  custom: "Custom",
  daily: "Daily",
  event_date_invalid: "Invalid date format",
  event_date_missing: "Date and time information unavailable",
  frequency: "Frequency",
  no_repeat: "Does not repeat",
  number_of_weeks: "NUMBER OF WEEKS",
  select_time: "Select time",
  select_value: "Select a Value",
  time_until: "to",
  weekly: "Weekly",
  monday_short: "Mo",
  tuesday_short: "Tu",
  wednesday_short: "We",
  thursday_short: "Th",
  friday_short: "Fr",
  saturday_short: "Sa",
  sunday_short: "Su",

  // Results and reports
  count_of_total: "{{count}} of {{total}}",
  previous: "Previous",

  // Entrance tests and certificates
  certificate_preview_failed: "Could not prepare certificate for preview: ",
  unable_to_load_simulation: "Unable to load simulation",
  content_not_loaded: "There was a problem loading this content. Please try again later.",
  unknown_year: "Unknown",
  view_details_for: "View details for ",

  // Administration
  class_code: "Class Code",

  // Clickers
  clicker_app_missing: "Unable to detect clicker app",
  clicker_app_missing_text:
    "The clicker app is not running on your device. You need to run the app and connect your clicker device to use it. If you don’t have the app, you can download it by clicking the '{{button}}' button below.",
  clicker_device_missing: "Unable to detect clicker device",
  clicker_device_missing_text:
    "Your computer does not have a clicker device connected. To use clickers, you need to plug the clicker device into the USB port of your computer.",
  clicker_phone: "Mobile detected",
  clicker_phone_text_1: "Clicker app is not supported in this device.",
  clicker_phone_text_2: "Please use a Windows machine to run the clicker assessment.",
  warning: "Warning",
  search_in_students: "Search Student",
  score_draft: "Draft",
  score_saving: "Saving...",
  score_saved: "Saved",
  score_unsaved: "Not saved yet",
  work_not_stored:
    "There is no room to store your work. Free up some space on this device, and leave the app open until then.",
  work_is_stored: "Your work is stored now.",
  results_not_sent: "Results that have not reached the school: {{count}}",
  results_not_sent_note:
    "If you delete now, they are lost for good. Connect this device to the internet and try again.",
  results_sent: "The results were sent. Everything else waits for the download.",
  return_work_to_student: "Return work to 1 student?",
  return_work_to_students: "Return work to {{count}} students?",
  back_to_top: "Back to the top",
  due_short: "Due",
  add_pictures: "Add pictures",
} satisfies Record<string, string>;

/**
 * The object is a named constant because Supplement reads its keys through typeof. Its satisfies
 * check keeps the exact keys; an annotation of Record<string, string> would reduce them to string.
 * For a Table that has month but not hour, Supplement requires hour and leaves month out, while a
 * key found only in the imported tables is optional. Singular and plural are separate keys that
 * the caller chooses between: one_attachment is fixed at 1, attachments_count takes a count.
 * Either result fits the attachments slot of submit_attachments. The space that ends
 * view_details_for and certificate_preview_failed separates them from what is appended.
 */
export default supplement;

/**
 * What a language says beside its table: every text from above, and those of the English table
 * that learners, teachers and visitors meet.
 */
export type Supplement<Table> = Record<Exclude<keyof typeof supplement, keyof Table>, string> &
  Partial<Record<Exclude<keyof typeof english | keyof typeof first, keyof Table>, string>>;
