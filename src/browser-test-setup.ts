import { afterEach } from "vitest";
import "./fresh-visitor";
import "icon-font.css";
import "./styles/index.css";
import "./styles/pages.css";
import "./texts/english.fixture";
import "./test-setup";
import "./ui/above";

// What one test was told would lie over the page of the next.
afterEach(() => document.querySelector(".notyf")?.replaceChildren());
