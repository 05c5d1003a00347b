import { HALVEX_URLS, TAG_MANAGER_ORIGIN } from "../core/settings";

declare global {
  var dataLayer: unknown[] | undefined;
  var gtag: ((...entry: unknown[]) => void) | undefined;
}

function append(entry: unknown): void {
  (globalThis.dataLayer ??= []).push(entry);
}

/** Moves inside the program report no views; only a page's first address and history steps do. */
export function trackPageView(): void {
  append({ event: "virtualPageView", pagePath: location.pathname });
}

/** Loads the tag manager of a container; returns what ends its reports. */
export function startTagManager(container: string): () => void {
  append({ "gtm.start": Date.now(), event: "gtm.js" });

  const script = document.createElement("script");
  script.async = true;
  script.src = `${TAG_MANAGER_ORIGIN}/gtm.js?id=${encodeURIComponent(container)}`;
  script.onload = () => {
    globalThis.gtag ??= function () {
      // The service knows a command by its being an arguments object; a plain list is none.
      append(arguments);
    };
    globalThis.gtag("js", new Date());
    globalThis.gtag("config", container, {
      allow_linker: true,
      linker: { domains: Object.values(HALVEX_URLS) },
    });
  };
  document.head.append(script);

  const frame = document.createElement("iframe");
  frame.src = `${TAG_MANAGER_ORIGIN}/ns.html?id=${encodeURIComponent(container)}`;
  frame.width = frame.height = "0";
  frame.hidden = true;
  const fallback = document.createElement("noscript");
  // As text, which is what this element holds where scripts run: the frame itself would load.
  fallback.textContent = frame.outerHTML;
  document.body.prepend(fallback);

  trackPageView();
  addEventListener("popstate", trackPageView);
  return () => removeEventListener("popstate", trackPageView);
}
