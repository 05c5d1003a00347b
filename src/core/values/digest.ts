import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";

/**
 * A password as the server gets and keeps it. A classroom server is plain HTTP, where browsers offer
 * no digest of their own.
 */
export const digestOf = (password: string) => bytesToHex(sha256(utf8ToBytes(password)));
