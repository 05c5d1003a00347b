import type * as names from "./event-names";
import type { ClassOption, ModuleRecord, Option } from "./records";

export * from "./event-names";

type EventName = (typeof names)[keyof typeof names];

/** The detail of a change. For a check box `v` is its value text, not whether it is ticked. */
type InputChange = { v: string | number; name: string | number };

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
