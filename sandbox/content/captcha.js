/** Stands for the human-verification service: believes everybody after a moment. */
const verifications = new Map();

// Each widget's number is the count of entries in the map. An entry stays there after its widget
// is removed, so a later one gets a new number.
globalThis.turnstile = {
  render(place, { sitekey, callback }) {
    const box = document.createElement("p");
    box.textContent = "Verifying…";
    box.style.cssText =
      "margin: 0; padding: 1rem; border: 1px solid #c3cbd6; font: 0.875rem Arial, sans-serif";
    place.replaceChildren(box);
    const widget = `demo-${verifications.size}`;
    // The timer is kept so that removing the widget within the half second also stops the
    // callback.
    const timer = setTimeout(() => {
      box.textContent = "You are human";
      callback(`${sitekey}.${Date.now()}`);
    }, 500);
    verifications.set(widget, { box, timer });
    return widget;
  },

  remove(widget) {
    const { box, timer } = verifications.get(widget);
    clearTimeout(timer);
    box.remove();
  },
};
