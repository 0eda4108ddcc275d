/** Whose contest a purchase or a login counts for, since the app was started; empty when for nobody's. */
export const contest = { share_user_id: '', activity_id: '' }
