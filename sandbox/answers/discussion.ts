/*
 * Keeps the posts of a school's classes in memory, with their comments, likes and files, and
 * answers the requests that read or change them. Starting posts and new ones are built by the same
 * function. Handlers look a post up in the stored list and change it there, so the next read shows
 * the change. Posts and comments leave as flat records made for the asking account. Nothing sorts
 * by date: the order of the stored lists is the order shown.
 */
import type { Id } from "../../src/core/records";
import type { CommentRecord, PostRecord } from "../../src/classes/feed/posts";
import { type Handlers, pageOf } from "../operation";
import { perSchool, type School } from "../per-school";
import type { Account } from "../people";

const PAGE_SIZE = 7;
/** So many comments come with a post; the others are asked for. */
const COMMENTS_OF_POST = 2;

type Author = { id: number; name: string };
type Comment = { id: number; author: Author; text: string; created_on: string };
type File = { id: number; attachment_path: string; file_name: string };
type Post = {
  id: number;
  class_id: number;
  author: Author;
  created_on: string;
  text: string;
  is_pinned: boolean;
  files: File[];
  /** The newest first. */
  comments: Comment[];
  /** Who likes it, beside so many classmates without an account. */
  likes: Set<number>;
  others: number;
};

/**
 * Cuts off the milliseconds and the "Z", so the text is in UTC without saying so:
 * "2026-03-21T12:00:00.000Z" becomes "2026-03-21T12:00:00".
 */
const timeAgo = (minutes: number) =>
  new Date(Date.now() - minutes * 60_000).toISOString().slice(0, 19);

const FARID: Author = { id: 2, name: "Farid Noori" };
const ZARMINA: Author = { id: 1, name: "Zarmina Rahimi" };
const CLASSMATES: Author[] = ["Yusuf Hakimi", "Parwana Azad", "Idris Barakzai", "Maryam Sahak"].map(
  (name, index) => ({ id: 101 + index, name }),
);

/**
 * The outer call picks the school's counter, the second call draws a number, hence
 * nextId(school)(). Posts, comments and files share the counter, so no two of them in a school
 * have the same id. This relies on getting the same counter back for the same school.
 */
const nextId = perSchool(() => {
  let last = 0;
  return () => ++last;
});

function fileAt(school: School, attachment_path: string): File {
  // The name is what follows the last slash, decoded: "/files/my%20leaf.png" gives "my leaf.png".
  // The path must be validly percent-encoded, or decodeURIComponent throws.
  const file_name = decodeURIComponent(attachment_path.split("/").at(-1)!);
  return { id: nextId(school)(), attachment_path, file_name };
}

type Given = Partial<Omit<Post, "comments" | "files">> & { files?: string[]; comments?: Comment[] };

function post(school: School, class_id: number, minutes: number, text: string, given: Given = {}) {
  // Files are taken out because they come as paths and must become entries with ids. The other
  // given fields are spread last, so they replace the defaults.
  const { files = [], ...others } = given;
  return {
    id: nextId(school)(),
    class_id,
    author: FARID,
    created_on: timeAgo(minutes),
    text,
    is_pinned: false,
    files: files.map((path) => fileAt(school, path)),
    comments: [],
    likes: new Set<number>(),
    others: 0,
    ...others,
  } satisfies Post;
}

const HOUR = 60;
const DAY = 24 * HOUR;

/**
 * Posts of a class must be listed newest first here, as no reader sorts them; the pinned one may
 * stand anywhere. Comments are arguments, so they draw their ids before their post does: on a
 * fresh counter the first post's comments get 1 to 4, the post 5 and its files 6 and 7. Class 501
 * starts with 18 posts, which fill three pages of seven.
 */
export const posts = perSchool((school): Post[] => {
  const say = (author: Author, minutes: number, text: string): Comment => ({
    id: nextId(school)(),
    author,
    text,
    created_on: timeAgo(minutes),
  });
  const [yusuf, parwana, idris, maryam] = CLASSMATES;
  return [
    post(
      school,
      501,
      25,
      "Tomorrow we look at plant cells. Please bring one leaf from your garden or your street.\nHere is what to look for: https://school.test/cells",
      {
        files: ["/images/tirel/p2.png", "/demo/content/summary.pdf"],
        others: 11,
        comments: [
          say(maryam, 3, "May it be a leaf of a tree?"),
          say(yusuf, 9, "I will bring some for those who have no garden."),
          say(parwana, 12, "Is one enough for two of us?"),
          say(idris, 20, "Thank you!"),
        ],
      },
    ),
    post(school, 501, 3 * HOUR, "Who has the homework of last Tuesday? I was ill.", {
      author: ZARMINA,
      others: 1,
      comments: [say(idris, 2 * HOUR, "Page 34, all of it.")],
    }),
    post(school, 501, 9 * DAY, "Our rules: listen, ask, and help each other.", {
      is_pinned: true,
      others: 19,
    }),
    post(school, 501, DAY, "سبا ته ښوونځی پرانستی دی، هیله ده پر وخت راشئ.", { others: 4 }),
    ...Array.from({ length: 14 }, (_, index) =>
      post(school, 501, (index + 2) * DAY, `Question of the day ${14 - index}: what did you see?`, {
        author: CLASSMATES[index % CLASSMATES.length],
        files: index % 5 === 0 ? ["/images/tirel/p1.png", "/images/tirel/p3.png"] : [],
        others: index % 4,
      }),
    ),
    post(school, 502, 5 * HOUR, "The test on fractions is on Thursday.", { others: 6 }),
  ];
});

const findPost = (school: School, id: Id) => posts(school).find((entry) => entry.id === Number(id));

/**
 * The author is taken out of the comment so that the record holds plain author fields instead of a
 * nested object. A stored comment doesn't know its post, so the post is passed along.
 */
const commentRecord = ({ id: post_id }: Post, { author, ...comment }: Comment): CommentRecord => ({
  ...comment,
  post_id,
  author_id: author.id,
  author_full_name: author.name,
  author_profile_image: null,
});

/**
 * The account matters only for is_liked. Flags leave as 0 or 1, and lists as JSON text, or null
 * when empty. Likes are the fixed number plus the accounts in the set: 11 classmates and one
 * account make 12.
 */
function postRecord(entry: Post, { user_id }: Account): PostRecord {
  const { id, author, likes, comments, files } = entry;
  const attachments = files.map(({ attachment_path, file_name }) => {
    // The type is whatever follows the last dot, so "summary.pdf" gives "pdf"; a name without a
    // dot would give the whole name.
    return { type: file_name.split(".").at(-1), attachment_path, file_name };
  });
  // Taking from the front gives the latest comments only because new ones are put there. The total
  // still counts all: the first post starts with two shown of four.
  const latest = comments.slice(0, COMMENTS_OF_POST).map((one) => commentRecord(entry, one));
  return {
    post_id: id,
    author_id: author.id,
    author_full_name: author.name,
    author_profile_image: null,
    post_created_on: entry.created_on,
    post_text: entry.text,
    is_pinned: Number(entry.is_pinned),
    is_liked: Number(likes.has(user_id)),
    total_likes: entry.others + likes.size,
    total_comments: comments.length,
    attachments: attachments.length ? JSON.stringify(attachments) : null,
    comments: latest.length ? JSON.stringify(latest) : null,
  };
}

const authorOf = ({ user_id, full_name }: Account): Author => ({ id: user_id, name: full_name });

export const handlers: Handlers = {
  stream_posts({ params, account, school }) {
    const own = posts(school).filter(({ class_id }) => class_id === Number(params.class_id));
    // Each filter keeps the stored order within its group. Pinned posts must move to the front
    // before the pages are cut, or an old one would stay on a late page.
    const ordered = [...own.filter((one) => one.is_pinned), ...own.filter((one) => !one.is_pinned)];
    return pageOf(
      ordered.map((entry) => postRecord(entry, account)),
      params.page,
      PAGE_SIZE,
    );
  },

  stream_post({ params, account, school }) {
    const found = findPost(school, params.post_id);
    return { result: found ? postRecord(found, account) : null };
  },

  create_post({ params, account, school }) {
    const author = authorOf(account);
    const files = params.attachments;
    const created = post(school, Number(params.class_id), 0, params.text, { author, files });
    // Added at the front, since stream_posts shows the stored order and the newest belongs first.
    posts(school).unshift(created);
    return { post_id: created.id };
  },

  pin_post({ params, school }) {
    const found = findPost(school, params.post_id);
    if (found) found.is_pinned = params.is_pinned;
  },

  like_post({ params, account, school }) {
    const likes = findPost(school, params.post_id)?.likes;
    // A second like takes the first one back: delete tells whether the account was in the set, and
    // only if it was not is it added. For an unknown post nothing happens.
    if (!likes?.delete(account.user_id)) likes?.add(account.user_id);
  },

  delete_post({ params, school }) {
    const found = findPost(school, params.post_id);
    // The stored array itself must be changed, as every other handler reads the same one; a
    // filtered copy would be lost.
    if (found) posts(school).splice(posts(school).indexOf(found), 1);
    return { result: Number(found !== undefined) };
  },

  get_post_comments({ params, school }) {
    const found = findPost(school, params.post_id);
    // An unknown post gives an empty list, not a refusal.
    const records = found?.comments.map((comment) => commentRecord(found, comment)) ?? [];
    return pageOf(records, params.page, 3);
  },

  comment_on_post({ params, account, school }) {
    const id = nextId(school)();
    const author = authorOf(account);
    const { text, post_id } = params;
    // Put at the front, because postRecord takes the latest comments from there.
    findPost(school, post_id)?.comments.unshift({ id, author, text, created_on: timeAgo(0) });
    return { comment_id: id };
  },

  update_post_comments({ params, school }) {
    // The post isn't used here: comments of all posts are searched, which works because an id
    // occurs once in a school. The comment found is the stored one, so setting its text is enough.
    const all = posts(school).flatMap(({ comments }) => comments);
    const found = all.find(({ id }) => id === Number(params.comment_id));
    if (found) found.text = params.text;
  },

  delete_comment({ params, school }) {
    const found = findPost(school, params.post_id);
    if (found) found.comments = found.comments.filter(({ id }) => id !== Number(params.comment_id));
  },

  delete_attachment({ params, school }) {
    const found = findPost(school, params.post_id);
    const file = found?.files.find(({ id }) => id === Number(params.attachment_id));
    if (file) found!.files.splice(found!.files.indexOf(file), 1);
    return { result: Number(file !== undefined) };
  },

  content_library({ params, account, school }) {
    // Each row carries the file's own id and that of its post; delete_attachment needs both to
    // find the file.
    const files = posts(school)
      .filter(({ class_id }) => class_id === Number(params.class_id))
      .flatMap((entry) =>
        entry.files.map((file) => ({
          ...file,
          post_id: entry.id,
          uploaded_by: entry.author.name,
          created_on: entry.created_on,
          is_author: Number(entry.author.id === account.user_id),
        })),
      );
    const text = params.search_string.toLowerCase();
    // Both sides are in lower case, so "PDF" finds "summary.pdf". An empty search finds every
    // file.
    const found = files.filter(({ file_name }) => file_name.toLowerCase().includes(text));
    return pageOf(found, params.page, PAGE_SIZE);
  },
};
