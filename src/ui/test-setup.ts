import "../styles/index.css";
import "../texts";
import "./above";
