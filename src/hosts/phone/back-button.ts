import { get } from "svelte/store";
import { navigate, path } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { currentStep, stepUp } from "../../core/step-down";
import { isModuleOverList, updateRouterStore } from "../../core/stores";

/** From here the button leads nowhere. */
const ENDS: readonly string[] = [
  Enum_Routs.LOGIN,
  Enum_Routs.SIGNUP,
  Enum_Routs.MAIN,
  Enum_Routs.FORGOT_PASSWORD,
  Enum_Routs.CAMPUS_ADMIN_DASHBOARD,
  Enum_Routs.CAMPUS_ADMIN_CLASSES,
  Enum_Routs.CAMPUS_ADMIN_USERS,
  Enum_Routs.TEACHER_ASSIGNMENT,
  Enum_Routs.TEACHER_CLASSES,
  Enum_Routs.TEACHER_DASHBOARD,
  Enum_Routs.LEARNER_PERFORMANCE,
  Enum_Routs.LEARNER_ASSIGNMENT,
  Enum_Routs.LEARNER_CLASSES,
  Enum_Routs.LEARNER_DASHBOARD,
].map(({ link }) => link);

const PLAYERS: readonly string[] = [
  Enum_Routs.TEACHER_LESSON_PLAYER.link,
  Enum_Routs.LEARNER_LESSON_PLAYER.link,
];

const LONGEST_HISTORY = 30;
/** The addresses of this run, the oldest first. */
const visited: string[] = [];

function remember(address: string): void {
  // A soft reload passes through an empty page, to which nobody wants to go back.
  if (address === Enum_Routs.REFRESH.link || address === visited.at(-1)) return;
  if (visited.length === LONGEST_HISTORY) visited.shift();
  visited.push(address);
}

function goBack(): void {
  const current = get(path);
  if (!document.body.classList.contains("loaded") || ENDS.includes(current)) return;
  if (PLAYERS.includes(current)) {
    const isListHidden = get(isModuleOverList);
    // The player answers by showing its list.
    updateRouterStore({ androidBackBtnPressed: true });
    if (isListHidden) return;
  }
  // One of a list's rows has taken its place: the address is the same.
  if (currentStep()) return void stepUp();
  const [before = current] = visited.splice(-2);
  navigate(before);
}

/** The phone's own button leads through the pages of the program, and never out of it. */
export function followBackButton(): void {
  path.subscribe(remember);
  document.addEventListener("backbutton", (event) => {
    event.preventDefault();
    goBack();
  });
}
