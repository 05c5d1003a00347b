import { get } from "svelte/store";
import { host } from "../../core/host/host";
import { introduceUser, isAnsweredHere, usesDeviceData } from "../../core/server/offline";
import { checkInternet, isReachable } from "../../core/server/connectivity";
import { viewedDocument } from "../../core/content/document-viewer";
import { getFileExtension } from "../../core/content/file-names";
import { downloadDocument } from "../../core/content/files";
import type { ModuleRecord } from "../../core/records";
import { routerStore } from "../../core/stores";
import { handleOfflineURL } from "../../offline/lesson-launch";
import { Loadable } from "../../ui/loadable.svelte";
import {
  appendAssessmentTheme,
  buildContentLaunchUrl,
  fetchAssignmentJson,
  isOfficeDocument,
  openableAddress,
  pickModuleUrl,
  resolveGenericContentUrl,
} from "../../content/content-launch";
import { findContentFrame } from "../../core/content/content-frame";
import { isTypeOf, placeOfModule } from "./lesson-modules";
import { followableAddress } from "./video-players";

/** A sign-in may get no reply though the server is there: the content opens without it then. */
const LONGEST_SIGN_IN = 10_000;

/** The lesson player's content area: what the open module shows there, and from which address. */
export class ModuleStage {
  readonly #isTeacher: boolean;

  /** Numbers the openings: what belongs to an older one comes too late. */
  opening = $state(0);
  /** A module has been opened, whatever its type is called. */
  isOpen = $state(false);
  selectedContentType = $state("");
  moduleTitle = $state("");
  /** Where the module lies, before what its player is told. */
  contentURL = $state("");
  /** What the content frame loads. */
  iframeUrl = $state("");
  iframeLoaded = $state(false);
  documentUrl = $state("");
  /** False while a start card waits for the learner. */
  showAssessmentBox = $state(true);
  /** An office document that the device keeps but cannot show. */
  showDocumentCard = $state(false);
  isModuleUnavailableOffline = $state(false);
  /** The same, because the connection did not bring it: later it may. */
  isDisconnected = $state(false);
  readonly assignment = new Loadable(fetchAssignmentJson);

  #offlineFileExtension = "";

  constructor(isTeacher: boolean) {
    this.#isTeacher = isTeacher;
  }

  /** The class answers with clickers, or the teacher looks at the questions alone. */
  readonly isForClickers = $derived.by(
    () =>
      this.#isTeacher &&
      this.selectedContentType.toLowerCase() === "assessment" &&
      get(usesDeviceData),
  );

  /** Ends whatever is shown; what was on its way here is dropped. */
  clear() {
    this.opening++;
    this.iframeUrl = "";
    this.iframeLoaded = false;
  }

  open(listed: ModuleRecord, isAssignmentMode: boolean) {
    this.clear();
    this.isOpen = true;
    this.selectedContentType = listed.content_type;
    this.moduleTitle = listed.title ?? "";
    this.isModuleUnavailableOffline = this.isDisconnected = false;
    this.showDocumentCard = false;
    this.showAssessmentBox = true;
    if (listed.content_type === "assignment") {
      void this.#openAssignment(listed);
      return;
    }

    // What is found out about the module's address stays out of the list.
    const row = { ...listed };
    if (isTypeOf(row, "assessment") && row.direct_url) {
      row.direct_url = "";
      this.contentURL = row.launch_url || row.AbsoluteContentURL || "";
    } else {
      this.contentURL = pickModuleUrl(row, isAssignmentMode) || row.launch_url || "";
    }
    if (isAssignmentMode && !this.#isTeacher && isTypeOf(row, "assessment", "mcq", "article")) {
      this.showAssessmentBox = Boolean(row.content_status);
    }

    if (this.isForClickers) return;
    if (get(usesDeviceData)) void this.#launchLocal(row);
    else void this.#launch(row);
  }

  /** Only the server has it. */
  async #openAssignment({ cms_content_id }: ModuleRecord) {
    const { opening } = this;
    this.assignment.value = undefined;
    const isMissing = get(isAnsweredHere) && !(await checkInternet());
    if (opening !== this.opening) return;
    this.isModuleUnavailableOffline = this.isDisconnected = isMissing;
    if (!isMissing) await this.assignment.load(cms_content_id);
  }

  /** Takes the open content away when neither the school's server nor the content's answers. */
  async #isConnected(): Promise<boolean> {
    const { opening, iframeUrl } = this;
    const isConnected = (await checkInternet()) || (await isReachable(iframeUrl));
    if (opening !== this.opening) return false;
    if (!isConnected) {
      this.clear();
      this.isModuleUnavailableOffline = this.isDisconnected = true;
    }
    return isConnected;
  }

  /**
   * Whether the frame, which has loaded, shows the content. It also loads the browser's own page
   * about a lost connection, into which nobody may look, as into content from elsewhere.
   */
  async hasAppeared(): Promise<boolean> {
    const isReadable = Boolean(findContentFrame()?.contentDocument);
    return isReadable || get(usesDeviceData) || this.#isConnected();
  }

  async #launch(row: ModuleRecord) {
    const { opening } = this;
    // The content tells the school its results by itself, in the session that its address names.
    const patience = new Promise((resolve) => setTimeout(resolve, LONGEST_SIGN_IN));
    await Promise.race([introduceUser(), patience]);
    if (opening !== this.opening) return;
    if (isTypeOf(row, "video", "document")) {
      const address = await resolveGenericContentUrl(row);
      if (opening !== this.opening) return;
      if (address) this.contentURL = address;
    }
    // A link opens in a window of its own, from its start card.
    if (row.content_type === "link") this.showAssessmentBox = false;
    this.documentUrl = this.getContentUrl(row);
    const address = openableAddress(this.documentUrl);
    this.iframeUrl = isTypeOf(row, "video") ? followableAddress(address) : address;
    this.isModuleUnavailableOffline = !this.iframeUrl;
  }

  async #launchLocal(row: ModuleRecord) {
    const { opening } = this;
    let extension = "";
    const found = await handleOfflineURL(
      row,
      get(routerStore),
      undefined,
      (name) => (extension = name),
    ).catch(() => false as const);
    // The loader shows while the host unpacks a package, also for a module that was left meanwhile.
    document.body.classList.add("loaded");
    if (opening !== this.opening) return;
    // A school's computer plays what it keeps; the rest comes from the server while there is one.
    if (!found && !get(isAnsweredHere)) return this.#launch(row);

    const address = openableAddress(appendAssessmentTheme(found || "", row.content_type), true);
    this.#offlineFileExtension = extension;
    this.isModuleUnavailableOffline = !address;
    this.contentURL ||= address;
    this.documentUrl = address;
    this.showDocumentCard =
      address !== "" && row.content_type === "document" && isOfficeDocument(extension);
    if (!this.showDocumentCard) this.iframeUrl = address;
  }

  /** The address at which a module is launched, with everything that its player is told. */
  getContentUrl = (row: ModuleRecord): string => {
    const context = get(routerStore);
    const { is_assignment, assignment_id } = context;
    const { content_id, cms_course_id, lesson_guid, class_id } = placeOfModule(row, context);
    const place = { ClassID: class_id, Origin: location.origin };
    return buildContentLaunchUrl(row, this.contentURL, {
      isAssignmentMode: is_assignment,
      callbackData: is_assignment
        ? {
            ContentType: row.content_type,
            AssignmentID: assignment_id,
            CMSContentID: content_id,
            CMSContainerID: row.cms_container_guid,
            ...place,
          }
        : {
            CMSCourseID: cms_course_id,
            LessonGUID: lesson_guid,
            CMSContentID: content_id,
            ContentType: row.content_type,
            ...place,
          },
    });
  };

  openLink() {
    window.open(openableAddress(this.contentURL), "_blank", "noopener");
  }

  download() {
    // Some hosts save the file itself, the others what the viewer's address shows.
    const isPlainFile = host.savesByLink || !viewedDocument(this.documentUrl);
    const address = isPlainFile ? this.contentURL : this.documentUrl;
    const extension = getFileExtension(this.contentURL);
    void downloadDocument(address, this.moduleTitle, isPlainFile, extension);
  }

  downloadLocal() {
    void downloadDocument(this.documentUrl, this.moduleTitle, true, this.#offlineFileExtension);
  }
}
