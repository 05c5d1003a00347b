import "./fresh-visitor";
import "icon-font.css";
import "./styles/index.css";
import "./styles/pages.css";
import "./texts/english.fixture";
import "./test-setup";
import "./ui/above";
