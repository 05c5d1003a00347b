/** The tables whose rows name files to fetch, with the columns in which they do. */
export const downloadableTables = {
  cms_content: ["question", "option1", "option2", "option3", "option4", "feedback"],
  content_articles: ["article_text"],
  content_generic: ["json_data"],
} as const;

export type DownloadableTable = keyof typeof downloadableTables;
export const downloadableNames = Object.keys(downloadableTables) as DownloadableTable[];

/** A row whose files failed in three runs is left alone. */
export const IS_MISSING = "is_downloadable = 1 AND is_ready = 0 AND client_retries < 3";
