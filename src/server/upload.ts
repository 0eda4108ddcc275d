/** An uploaded file. */
export interface Upload {
  url: string
  thumb_url?: string
  id?: number
}
