import "./fresh-visitor";
import "icon-font.css";
import "../styles/index.css";
import "../texts";
import "./above";
