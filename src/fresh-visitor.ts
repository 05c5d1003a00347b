/**
 * Files that run in one window share its storage: each begins as a new visitor does, and with a
 * demo school of its own.
 */
localStorage.clear();
sessionStorage.clear();
document.cookie = `school=${crypto.randomUUID()}; path=/`;
