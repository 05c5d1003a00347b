import type { MenuItem } from "./menu";

/** As many places as the bottom bar has before "More" takes over. */
const BOTTOM_MENU_SLOTS = 4;

/** The places of the bottom bar and of its "more" panel, given by position in the role's menu. */
type BottomMenu = {
  bar: MenuItem[];
  more: MenuItem[];
  hasMore: boolean;
  /** The authoring site stands in the bar; else it is found in the panel. */
  isAuthoringInBar: boolean;
};

export function arrangeBottomMenu(items: MenuItem[], canAuthor: boolean): BottomMenu {
  const shown = items.filter(({ isVisible, id }) => isVisible && id !== "settings");
  const slots = canAuthor ? BOTTOM_MENU_SLOTS - 1 : BOTTOM_MENU_SLOTS;
  // Hidden entries keep their places, unless all that are shown find one.
  const hasSlot = (entry: MenuItem) => shown.length <= slots || items.indexOf(entry) < slots;
  const more = shown.filter((entry) => !hasSlot(entry));
  const hasMore = more.length > 0;
  return { bar: shown.filter(hasSlot), more, hasMore, isAuthoringInBar: canAuthor && !hasMore };
}
