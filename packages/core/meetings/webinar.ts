/** What whoever watches a webinar may know of it. */
export type WebinarPlayback = {
  status: 'live' | 'ended' | 'idle' | 'not-found'
  title: string | null
  /** A stream (HLS), or where the browser posts an offer to receive sound and pictures. */
  playbackUrl: string | null
  scheduledAt: string | null
  company: string | null
  logo: string | null
  color: string | null
}
