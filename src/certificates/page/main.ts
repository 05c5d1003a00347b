import DOMPurify from "dompurify";
import { pdfOf } from "../../reports/pdf-drawing";
import {
  bodyOf,
  type CertificateDesign,
  type CertificateMessage,
  type CertificateRecord,
  dateOf,
  designOf,
  ribbonOf,
  wordsOf,
} from "../certificate";
import "./certificate.css";

/**
 * Draws one certificate and makes a PDF of it. The program shows this page in a frame, and tells it
 * by messages what to draw.
 */

/** The program is served from here, too; nobody else is heard. */
const TRUSTED_ORIGINS = [location.origin];

/** After this long a record without a name counts as one that could not be had. */
const PATIENCE = 20_000;

const WIDTH = 900;
const POINTS_PER_PIXEL = 0.75;
const PAPER = [WIDTH * POINTS_PER_PIXEL, 600 * POINTS_PER_PIXEL];

const find = <Kind extends HTMLElement>(id: string) => document.getElementById(id) as Kind;
const loading = find("loading");
const say = (text: string) => (loading.firstElementChild!.textContent = text);

function write(texts: Record<string, string>) {
  for (const [id, text] of Object.entries(texts)) find(id).textContent = text;
}

/** Resolves when the picture is there, or will never be. */
async function showPicture(id: string, folder: string, name: string | undefined) {
  const image = find<HTMLImageElement>(id);
  image.hidden = !name;
  if (!name) return;
  image.src = `${folder}/${encodeURIComponent(name)}.png`;
  await image.decode().catch(() => (image.hidden = true));
}

function color(design: CertificateDesign) {
  const colors = {
    "--primary": design.certificate_primary_color || "#03a383",
    "--secondary": design.certificate_secondary_color || "#0a4232",
    "--ink": design.primary_text_color || "#000000",
    "--ribbon-ink": design.secondary_text_color || "#FFFFFF",
  };
  for (const [name, value] of Object.entries(colors)) {
    document.documentElement.style.setProperty(name, value);
  }
}

let failure: ReturnType<typeof setTimeout> | undefined;

async function draw(record: CertificateRecord) {
  clearTimeout(failure);
  loading.hidden = false;
  const words = wordsOf(record);
  const design = designOf(record);
  const { logos = {}, signature = {} } = design;

  say(words.loading);
  color(design);
  document.documentElement.lang = words.lang;
  document.body.classList.toggle("joined", words.lang !== "en");
  write({
    title: words.title,
    ribbon: ribbonOf(record, design),
    date: dateOf(record),
    date_label: words.date,
    signer: signature.name || "-",
    designation: signature.designation || "-",
  });
  find("body").innerHTML = DOMPurify.sanitize(bodyOf(record, design));
  await Promise.all([
    showPicture("left_logo", "logos", logos.left_logo),
    showPicture("center_logo", "logos", logos.center_logo),
    showPicture("right_logo", "logos", logos.right_logo),
    showPicture("sign_img", "s", signature.sign_img),
    document.fonts.ready,
  ]);

  if (record.full_name) {
    loading.hidden = true;
    return;
  }
  failure = setTimeout(
    () => say("Unable to fetch certificate from server. Please try again later."),
    PATIENCE,
  );
}

/** A phone asks where to save; its shell belongs to the window around this page. */
async function save(file: Blob, isMobileApp: boolean) {
  if (isMobileApp) {
    const { saveFile } = Reflect.get(parent, "phoneShell") ?? {};
    if (!saveFile) throw new Error("This phone offers no place to save a file.");
    console.log("Saved:", await saveFile(file, "certificate.pdf"));
    return;
  }
  const link = document.createElement("a");
  link.href = URL.createObjectURL(file);
  link.download = "certificate.pdf";
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

async function download(isMobileApp: boolean) {
  await save(await pdfOf(find("certificate"), { paper: PAPER }), isMobileApp);
}

addEventListener("message", ({ data, origin, source }: MessageEvent<CertificateMessage>) => {
  if (!TRUSTED_ORIGINS.includes(origin)) {
    console.warn("Message origin not trusted:", origin);
    return;
  }
  switch (data?.type) {
    case "CERT_DATA": {
      if (!data.payload) return;
      const reply = { type: "RESPONSE", payload: "The certificate page has the record." };
      source?.postMessage(reply, { targetOrigin: origin });
      draw(data.payload).catch((error) => {
        say("");
        console.error(error);
      });
      return;
    }
    case "DOWNLOAD_PDF":
      download(data.payload.isMobileApp).catch(console.error);
      return;
    default:
      console.warn("Unknown message type received:", (data as { type?: unknown })?.type);
  }
});

function fit() {
  const scale = Math.min(1, document.documentElement.clientWidth / WIDTH);
  document.body.style.setProperty("--fit", String(scale));
}
addEventListener("resize", fit);
fit();
