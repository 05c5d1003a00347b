import { get } from "svelte/store";
import type { NavigationContext } from "../../core/records";
import { path } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { routerStore, updateRouterStore } from "../../core/stores";
import { setComingFromLessonPlayer } from "../../core/lesson-navigation";
import type { ModuleList } from "./module-list.svelte";
import { moduleProgress } from "./module-progress";
import type { OpenModule } from "./open-module.svelte";

/** What those who leave the player no longer need of the context. */
function forgetPlayed({ back_url, isAssignmentMode, assignedModules }: ModuleList): void {
  if (back_url === Enum_Routs.LEARNER_ASSIGNMENT_DETAILS.link) {
    updateRouterStore({
      back_url: get(routerStore).previous_back_url,
      ...(isAssignmentMode && { is_assignment: false, items: [] }),
    });
  } else if (back_url === Enum_Routs.TEACHER_CLASS_DASHBOARD.link && assignedModules.length) {
    updateRouterStore({ assign_modules: [] });
  }
}

/**
 * Plays what `routerStore` names, until the page is left: another lesson or assignment there is
 * another one here. Returns what ends it.
 */
export function playContext(modules: ModuleList, opened: OpenModule): () => void {
  const { pathname } = location;
  const ends: (() => void)[] = [];

  function follow(context: NavigationContext) {
    if (context.androidBackBtnPressed) {
      opened.showModuleList();
      updateRouterStore({ androidBackBtnPressed: false });
      return;
    }
    // Whatever else changes in the context leaves the open module alone: it may be a test.
    if (modules.follow(context)) opened.close();
    void modules.load(() => opened.listed());
  }

  function leave(next: string) {
    if (ends.length === 0) return;
    ends.splice(0).forEach((end) => end());
    modules.place = "";
    opened.stage.clear();
    moduleProgress.leavePlayer();
    // The page is only made anew: it needs its context.
    if (next === Enum_Routs.REFRESH.link) return;
    setComingFromLessonPlayer(next);
    forgetPlayed(modules);
  }

  ends.push(
    // Known before the next page is made, which reads the context at once.
    path.subscribe((current) => {
      if (current !== pathname) leave(current);
    }),
    opened.listen(),
    routerStore.subscribe(follow),
    modules.listen(),
  );
  return () => leave(Enum_Routs.REFRESH.link);
}
