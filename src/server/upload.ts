/** What the server made of a file. */
export interface Upload {
  url: string
  thumb_url?: string
  id?: number
}
