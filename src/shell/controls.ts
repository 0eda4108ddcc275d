/*
 * Loads the shell's parts that need Vant. A file of its own: the lists of their files don't belong in the first script.
 */
export const fetchMessages = () => import('./feedback-controls')
export const fetchQuestions = () => import('./Questions.vue')
