/** The member of a record, as props of `RecordRow`. */
export const memberOf = (record: { nickname: string; avatar_url?: string; user_id: number | string }) => ({
  name: record.nickname,
  picture: record.avatar_url,
  id: record.user_id,
})
