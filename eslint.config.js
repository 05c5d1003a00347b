import js from "@eslint/js";
import svelte from "eslint-plugin-svelte";
import { defineConfig } from "eslint/config";
import globals from "globals";
import ts from "typescript-eslint";
import svelteConfig from "./svelte.config.js";

export default defineConfig(
  {
    ignores: [
      "dist/",
      ".cache/",
      ".svelte-check/",
      "public/",
      "playwright-report/",
      "test-results/",
    ],
  },
  js.configs.recommended,
  ts.configs.recommended,
  svelte.configs.recommended,
  {
    languageOptions: { globals: { ...globals.browser, ...globals.node } },
    rules: {
      // The type checker knows better.
      "no-undef": "off",
      // `const { left, ...kept } = fields` leaves a field out.
      "@typescript-eslint/no-unused-vars": ["error", { ignoreRestSiblings: true }],
      "@typescript-eslint/no-unused-expressions": ["error", { allowShortCircuit: true }],
      eqeqeq: ["error", "always"],
      "prefer-template": "off",
    },
  },
  {
    files: ["**/*.svelte", "**/*.svelte.ts"],
    languageOptions: { parserOptions: { parser: ts.parser, svelteConfig } },
    rules: {
      // Addresses are taken from the route table, which knows of no base path.
      "svelte/no-navigation-without-resolve": "off",
    },
  },
  {
    files: ["{src,sandbox,e2e,bench}/**/*.{ts,svelte}"],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: [".svelte"] } },
    rules: {
      "@typescript-eslint/no-floating-promises": "error",
      // Some components take what their page hands to several of them alike.
      "svelte/no-unused-props": "off",
    },
  },
  {
    files: ["e2e/*.spec.ts"],
    rules: {
      "no-restricted-imports": [
        "error",
        { name: "@playwright/test", message: 'Tests of "./school" have a demo school each.' },
      ],
    },
  },
  {
    files: ["src/ui/Markup.svelte"],
    rules: { "svelte/no-at-html-tags": "off" },
  },
  {
    files: ["src/ui/tag-manager.ts"],
    rules: { "prefer-rest-params": "off" },
  },
);
