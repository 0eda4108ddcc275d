/** Whom a record is about, as a `RecordRow` shows them. */
export const memberOf = (record: { nickname: string; avatar_url?: string; user_id: number | string }) => ({
  name: record.nickname,
  picture: record.avatar_url,
  id: record.user_id,
})
