import type * as events from "./events";
import type { ClassOption, ModuleRecord, Option } from "./records";

type EventName = (typeof events)[keyof typeof events];

/** The detail of a change. For a check box `v` is its value text, not whether it is ticked. */
export type InputChange = { v: string | number; name: string | number };

/** What events bring. A feature adds those that bring a record of its own. */
export interface EventDetails {
  INPUT_CHANGE: InputChange;
  SEARCH_LESSON: InputChange;
  /** The key. */
  KEY_DOWN: string;
  /** The id of a tab. */
  ACTION_WITH_VALUE: number;
  /** The address. */
  ADD_URL_MODAL_SUCCESS: string;
  OPEN_IMAGE_MODAL: string;
  /** The role. */
  SWITCH_ROLE: string;
  /** The code of a class. */
  DELETE_SUBJECT: string;
  ENROLL_NOW: string;
  /** The same video in another language. */
  LANGUAGE_CHANGE: ModuleRecord;
  SUBJECT_CHANGE: ClassOption;
  LESSON_SUBJECT_CHANGE: ClassOption;
  WEEKS_CHANGE: Option<string>;
  SELECT_SORT_TYPE: Option<string>;
}

/** What a component tells the component that placed it, and nobody further up. */
export type UiEvent<Name extends EventName = EventName> = Name extends keyof EventDetails
  ? { name: Name; detail: EventDetails[Name] }
  : { name: Name; detail?: unknown };
export type OnEvent<Name extends EventName = EventName> = (event: UiEvent<Name>) => void;

/** For a control whose owner says what its event is called. */
export type OnNamed<Name, Detail> = (event: {
  name: NoInfer<Name>;
  detail: NoInfer<Detail>;
}) => void;

// Generic controls
export const INPUT_CHANGE = "INPUT_CHANGE";
export const BUTTON_CLICKED = "BUTTON_CLICKED";
export const KEY_DOWN = "KEY_DOWN";
export const ACTION_WITH_VALUE = "ACTION_WITH_VALUE";
export const GO_BACK = "GO_BACK";
export const RETRY = "RETRY";
export const CONFIRMATION_MODAL_CLOSE = "CONFIRMATION_MODAL_CLOSE";
export const CONFIRMATION_MODAL_SUCCESS = "CONFIRMATION_MODAL_SUCCESS";
export const SELECT_SORT_TYPE = "SELECT_SORT_TYPE";
export const WEEKS_CHANGE = "WEEKS_CHANGE";
export const MONTH_CHANGE = "MONTH_CHANGE";
export const SUBJECT_CHANGE = "SUBJECT_CHANGE";
export const LANGUAGE_CHANGE = "LANGUAGE_CHANGE";
export const DOWNLOAD_ALL_LESSONS = "DOWNLOAD_ALL_LESSONS";
export const DELETE_FROM_OFFLINE = "DELETE_FROM_OFFLINE";
export const IMPORT = "IMPORT";
export const EXPORT_BUTTON = "EXPORT_BUTTON";

// Class discussion feed and class files
export const TOGGLE_POST_MODAL = "TOGGLE_POST_MODAL";
export const ADD_COMMENT_ON_POST = "ADD_COMMENT_ON_POST";
export const OPEN_DELETE_COMMENT_MODAL = "OPEN_DELETE_COMMENT_MODAL";
export const OPEN_DELETE_POST_MODAL = "OPEN_DELETE_POST_MODAL";
export const POST_PAGINATION_CHANGE = "POST_PAGINATION_CHANGE";
export const COMMENTS_PAGINATION_CHANGE = "COMMENTS_PAGINATION_CHANGE";
export const OPEN_IMAGE_MODAL = "OPEN_IMAGE_MODAL";
export const CLOSE_IMAGE_MODAL = "CLOSE_IMAGE_MODAL";
export const CONTENT_LIBRARY_PAGINATION_CHANGE = "CONTENT_LIBRARY_PAGINATION_CHANGE";
export const GOTO_POST = "GOTO_POST";

// Lesson player
export const TOGGLE_LESSON_SIDEBAR = "TOGGLE_LESSON_SIDEBAR";
export const TOGGLE_SCREEN_MODE = "TOGGLE_SCREEN_MODE";
export const HIDE_LESSON_TOAST = "HIDE_LESSON_TOAST";
export const NEXT_LESSON_TOAST = "NEXT_LESSON_TOAST";
export const DOWNLOAD_DOCUMENT = "DOWNLOAD_DOCUMENT";
export const CHOOSE_LEARNING_OBJECTS = "CHOOSE_LEARNING_OBJECTS";
export const LEARNING_OBJECTS_MODAL_CLOSE = "LEARNING_OBJECTS_MODAL_CLOSE";
export const LEARNING_OBJECTS_MODAL_SUCCESS = "LEARNING_OBJECTS_MODAL_SUCCESS";

// Assignments, grading and class events
export const GOTO_ASSIGNMENT_REPORT = "GOTO_ASSIGNMENT_REPORT";
export const GOTO_CREATE_ASSIGNMENT = "GOTO_CREATE_ASSIGNMENT";
export const GOTO_CREATE_SCHEDULE = "GOTO_CREATE_SCHEDULE";
export const DOWNLOAD_ASSIGNMENT_VIEW = "DOWNLOAD_ASSIGNMENT_VIEW";
export const ASSIGNMENT_ASSIGN = "ASSIGNMENT_ASSIGN";
export const SELECT_CLASS = "SELECT_CLASS";
export const SELECT_STUDENT = "SELECT_STUDENT";
export const SELECT_ALL_STUDENT = "SELECT_ALL_STUDENT";
export const SELECT_ALL_TURNED_IN_STUDENT = "SELECT_ALL_TURNED_IN_STUDENT";
export const SELECT_ALL_ASSIGNED_STUDENT = "SELECT_ALL_ASSIGNED_STUDENT";
export const SELECT_ALL_GRADED_STUDENT = "SELECT_ALL_GRADED_STUDENT";
export const UPLOAD_URL = "UPLOAD_URL";
export const ADD_URL_MODAL_CLOSE = "ADD_URL_MODAL_CLOSE";
export const ADD_URL_MODAL_SUCCESS = "ADD_URL_MODAL_SUCCESS";
export const REMOVE_ATTACHMENT = "REMOVE_ATTACHMENT";
export const SUBMIT_ASSIGNMENT = "SUBMIT_ASSIGNMENT";
export const DELETE_ASSIGNMENT_POST = "DELETE_ASSIGNMENT_POST";
export const USER_CLICKED = "USER_CLICKED";
export const USER_MARKS_UNFOCUSED = "USER_MARKS_UNFOCUSED";
export const TEACHER_REMARKS_UNFOCUSED = "TEACHER_REMARKS_UNFOCUSED";
export const SCORE_CHANGE = "SCORE_CHANGE";
export const SAVE_RUBRIC_GRADING = "SAVE_RUBRIC_GRADING";
export const ASSIGNMENT_USER_CHANGED = "ASSIGNMENT_USER_CHANGED";
export const ATTEMPT_DETAIL_REPORT = "ATTEMPT_DETAIL_REPORT";
export const VIEW_INSTRUCTIONS = "VIEW_INSTRUCTIONS";
export const OPEN_ASSIGNMENT_MODULE = "OPEN_ASSIGNMENT_MODULE";
export const OPEN_DELETE_ASSIGNMENT_MODAL = "OPEN_DELETE_ASSIGNMENT_MODAL";
export const RETURN_ALL_ASSIGNMENTS = "RETURN_ALL_ASSIGNMENTS";
export const RETURN_ALL_ASSIGNMENT_SUCCESS = "RETURN_ALL_ASSIGNMENT_SUCCESS";
export const RETURN_ASSIGNMENT_MODAL_CLOSE = "RETURN_ASSIGNMENT_MODAL_CLOSE";
export const RETURN_ASSIGNMENT_MODAL_SUCCESS = "RETURN_ASSIGNMENT_MODAL_SUCCESS";
export const ASSIGNMENT_SUBJECT_CHANGE = "ASSIGNMENT_SUBJECT_CHANGE";
export const ASSIGNMENT_PAGINATION_CHANGE = "ASSIGNMENT_PAGINATION_CHANGE";
export const FREQUENCY_TYPE = "FREQUENCY_TYPE";
export const NUMBER_OF_WEEKS = "NUMBER_OF_WEEKS";
export const CREATE_SCHEDULE = "CREATE_SCHEDULE";
export const OPEN_DELETE_EVENT_MODAL = "OPEN_DELETE_EVENT_MODAL";

// Attendance
export const CLASS_ATTENDANCE_SUMMARY = "CLASS_ATTENDANCE_SUMMARY";

// Reports and dashboards
export const LESSON_SUBJECT_CHANGE = "LESSON_SUBJECT_CHANGE";
export const LESSON_PAGINATION_CHANGE = "LESSON_PAGINATION_CHANGE";
export const SEARCH_PAGINATION_CHANGE = "SEARCH_PAGINATION_CHANGE";
export const CLASSES_CHANGE = "CLASSES_CHANGE";
export const PRINCIPAL_PAGINATION_CHANGE = "PRINCIPAL_PAGINATION_CHANGE";
export const REGION_CHANGE = "REGION_CHANGE";
export const CITY_CHANGE = "CITY_CHANGE";
export const VIEW_ALL = "VIEW_ALL";
export const SHOW_DETAILS = "SHOW_DETAILS";

// Header, user menu and settings
export const GOTO_SETTINGS = "GOTO_SETTINGS";
export const LOGOUT = "LOGOUT";
export const SWITCH_ROLE = "SWITCH_ROLE";
export const NOTIFICATION_CLICKED = "NOTIFICATION_CLICKED";
export const ON_SYNC_CONTENT = "ON_SYNC_CONTENT";
export const ANALYTICS_MODAL_SUCCESS = "ANALYTICS_MODAL_SUCCESS";
export const ANALYTICS_MODAL_CLOSE = "ANALYTICS_MODAL_CLOSE";
export const REPORT_TYPE_CHANGE = "REPORT_TYPE_CHANGE";
export const SAVE_CHANGES = "SAVE_CHANGES";

// Administration of campuses, users and classes
export const GOTO_ADDUSER = "GOTO_ADDUSER";
export const GOTO_ADDCLASS = "GOTO_ADDCLASS";
export const GOTO_ADDCAMPUS = "GOTO_ADDCAMPUS";
export const OPEN_IMPORT_POPUP = "OPEN_IMPORT_POPUP";
export const IMPORT_MODAL_CLOSE = "IMPORT_MODAL_CLOSE";
export const UPLOAD_USER = "UPLOAD_USER";
export const UPLOAD_CLASS = "UPLOAD_CLASS";
export const DOWNLOAD_SAMPLE = "DOWNLOAD_SAMPLE";
export const GETUSERPAGINATION = "GETUSERPAGINATION";
export const GETCAMPUSPAGINATION = "GETCAMPUSPAGINATION";
export const GETCLASSPAGINATION = "GETCLASSPAGINATION";
export const SEARCH_USER = "SEARCH_USER";
export const SEARCH_CLASS = "SEARCH_CLASS";
export const SELECT_USER_TYPE = "SELECT_USER_TYPE";
export const USERDELETE = "USERDELETE";
export const CAMPUSDELETE = "CAMPUSDELETE";
export const CLASSDELETE = "CLASSDELETE";
export const CLASSARCHIVE = "CLASSARCHIVE";
export const EXPORT_COURSES_BUTTON = "EXPORT_COURSES_BUTTON";

// Downloads and offline content
export const LESSON_CARD_CLICKED = "LESSON_CARD_CLICKED";
export const ON_DOWNLOAD_GRADE = "ON_DOWNLOAD_GRADE";
export const ON_STEP_CHANGE = "ON_STEP_CHANGE";
export const ON_RESUME_DOWNLOAD = "ON_RESUME_DOWNLOAD";
export const CANCEL_DOWNLOAD = "CANCEL_DOWNLOAD";
export const SHOW_LESSONS = "SHOW_LESSONS";
export const SHOW_CONTENT_TYPES = "SHOW_CONTENT_TYPES";
export const SELECT_ALL_TOPICS = "SELECT_ALL_TOPICS";
export const SELECT_TOPIC = "SELECT_TOPIC";
export const SELECT_LESSON = "SELECT_LESSON";
export const SELECT_CONTENT_TYPE = "SELECT_CONTENT_TYPE";
export const SEARCH_LESSON = "SEARCH_LESSON";

// Subject enrolment
export const ENROLL_NOW = "ENROLL_NOW";
export const DELETE_SUBJECT = "DELETE_SUBJECT";

// Entrance-test forms
export const CHANGE_YEAR = "CHANGE_YEAR";
export const CHANGE_PROVINCE = "CHANGE_PROVINCE";
// Selects whose event is also the name of the field that they edit
export const GENDER = "gender";
export const GRADES = "cms_grades";
export const SUBJECTS = "cms_subjects";
export const ROLES = "roles";
export const COURSE = "course";
export const CLASS_GRADE = "grade";
export const CLASS_SUBJECT = "subject";
export const CLASS_STATUS = "class_status";
export const CONTENT_DOWNLOAD_STATUS = "downloadStatus";
export const CLICKER_CHANGE = "clickerChange";
export const ASSIGNMENT_PAGINATION = "assignment_pagination";
