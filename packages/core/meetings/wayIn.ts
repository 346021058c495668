import type { MeetingFormat } from './meetingAccess'

/** A colleague or anybody else with the link, somebody who watches a webinar, or a guest by the end of the link in their mail. */
export type WhoComes = 'colleague' | 'viewer' | { invitation: string }

/** Where a room of ours opens for whoever asks. */
export function wayIn(code: string, who: WhoComes, format?: MeetingFormat | null): string {
  if (who === 'viewer' || (who !== 'colleague' && format === 'webinar')) return `/watch/${code}`
  return who === 'colleague' ? `/chat/meet/${code}` : `/p/m/${who.invitation}?join`
}

/** The code in the address of a room. */
export const meetingCodeIn = (path: string | null | undefined): string | undefined =>
  /^\/chat\/meet\/([\w-]+)$/.exec(path ?? '')?.[1]

/** The same by the link of an event, which may also lead to another service. */
export function wayInBy(
  link: string | null | undefined,
  who: WhoComes,
  format?: MeetingFormat | null,
): string | undefined {
  const code = meetingCodeIn(link)
  if (code) return wayIn(code, who, format)
  return link && /^https?:\/\/\S+$/i.test(link) ? link : undefined
}
