import { get } from "svelte/store";
import { ask } from "../core/server/ask";
import { isConnected } from "../core/server/offline";
import { routerStore } from "../core/stores";
import { LoadState } from "../ui/loadable.svelte";
import {
  buildTopicTree,
  type CourseContent,
  filterTopicsBySearch,
  hasAnySelection,
  type ModalType,
  toggleAllTopicsSelection,
  toggleContentTypeSelection,
  toggleLesson,
  toggleLessonSelection,
  toggleTopic,
  toggleTopicSelection,
  type TopicEntry,
} from "./topic-tree";

/** What a learner chooses of the course of a class, to have it on the device or to delete it there. */
export class TopicSelection extends LoadState {
  /** Nothing until it has come. */
  items = $state.raw<TopicEntry[]>();
  readonly isThere = $derived(this.items !== undefined);
  searchText = $state("");
  #loaded: TopicEntry[] = [];

  readonly hasSelection = $derived(hasAnySelection(this.items ?? []));

  constructor(
    readonly mode: ModalType,
    /** Which part of the course can be chosen. */
    readonly limit: (content: CourseContent) => CourseContent = (content) => content,
  ) {
    super();
  }

  async load(): Promise<void> {
    const { course_id, class_id } = get(routerStore);
    if (!course_id || !class_id) return;
    await this.ask(
      () => {
        // The server knows the newest lessons; without a connection those known here can be looked at.
        const isForcedOnline = this.mode === "download" && isConnected();
        const fields = { course_id, class_id, isForcedOnline };
        return ask("offline_lessons_content", fields);
      },
      (content) => {
        this.#loaded = buildTopicTree(this.limit(content));
        this.items = this.#loaded;
        this.searchText = "";
      },
    );
  }

  /** Begins with nothing chosen: what is chosen is always in sight. */
  search(text: string): void {
    this.searchText = text;
    this.items = filterTopicsBySearch(this.#loaded, text);
  }

  #change(change: (items: TopicEntry[]) => TopicEntry[]) {
    if (this.items) this.items = change(this.items);
  }

  toggleAll = () => this.#change((items) => toggleAllTopicsSelection(items, this.mode));
  toggleTopic = (index: number) =>
    this.#change((items) => toggleTopicSelection(items, index, this.mode));
  toggleLesson = (topic: number, lesson: number) =>
    this.#change((items) => toggleLessonSelection(items, topic, lesson, this.mode));
  toggleType = (topic: number, lesson: number, type: number) =>
    this.#change((items) => toggleContentTypeSelection(items, [topic, lesson, type], this.mode));

  openTopic = (index: number) => this.#change((items) => toggleTopic(items, index));
  openLesson = (topic: number, lesson: number) =>
    this.#change((items) => toggleLesson(items, topic, lesson));
}
