/*
 * What the shell shows with Vant's controls. Each import names all files that it needs: here, and not in the first script.
 */
export const fetchMessages = () => import('./feedback-controls')
export const fetchQuestions = () => import('./Questions.vue')
