/*
 * Hands the core two functions that mount a component straight into the body, so neither depends
 * on the page that is rendered. Importing the module is enough, since it registers them on load.
 */
import { mount } from "svelte";
import { register } from "../core/above";
import { getLang } from "../core/language";
import ErrorBoundary from "./ErrorBoundary.svelte";
import ToastModal from "./ToastModal.svelte";

/** The messages that the core shows outside every page. */
register({
  showLongMessage(message) {
    mount(ToastModal, {
      target: document.body,
      props: { showPopup: true, headingText: getLang("error"), bodyText: message },
    });
  },
  showErrorPanel(failed) {
    mount(ErrorBoundary, {
      target: document.body,
      props: { isVisible: true, lastRequestParams: failed },
    });
  },
});
