/*
 * Loads the shell's parts that need Vant: toasts, and the dialogs that ask the user something. A file of its own: the
 * build adds to each `import()` a list of the files it needs, and these lists don't belong in the first script.
 */
export const fetchMessages = () => import('./feedback-controls')
export const fetchQuestions = () => import('./Questions.vue')
