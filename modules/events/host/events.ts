import { plainFileName } from '~/shared/files/fileNameOf'
import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import type { EventFeatures, EventFlow, EventSettings, SlideshowConfig } from '~/packages/core/events/socialEvents'

/** An event as its team works with it. */
export type SocialEvent = {
  id: string
  code: string
  name: string
  event_type: string | null
  flow: EventFlow
  status: 'live' | 'ended'
  description: string | null
  event_date: string | null
  ended_at: string | null
  features: EventFeatures
  settings: EventSettings
  slideshow_config: SlideshowConfig
  created_at: string
}

type Counts = { photos?: number; contributors?: number; guestbook?: number }

/** One line by which the assistant knows what it writes about. */
export function buildEventAiContext(
  { name, event_type, flow }: { name: string; event_type?: string | null; flow?: string | null },
  { photos, contributors, guestbook }: Counts = {},
): string {
  const counted = (words: string, count: number | undefined) => count !== undefined && `${words}${colon()}${count}`
  return [
    `Event name: "${name}"`,
    event_type && `type: ${event_type}`,
    flow && `category: ${flow === 'business' ? 'business' : 'private'}`,
    counted('photos shared', photos),
    counted('contributors', contributors),
    counted('guestbook messages', guestbook),
  ]
    .filter(Boolean)
    .join(comma())
}

/** "Summer-Party-2024--photos.zip" */
export const archiveName = (event: string): string => `${plainFileName(event)}-photos.zip`

/** What a photo's file ends in, by its address, which may be signed, else by its type. */
export function endingOf(address: string, type: string): string {
  const [path = ''] = address.split(/[?#]/)
  const name = path.slice(path.lastIndexOf('/') + 1)
  const ending = name.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : (type.split('/')[1] ?? '')
  return ending.replace('jpeg', 'jpg') || 'jpg'
}

/** Does the same for each of many things, a few at a time, and answers in their order. */
export async function fewAtATime<Item, Done>(
  items: Item[],
  most: number,
  work: (item: Item, place: number) => Promise<Done>,
): Promise<Done[]> {
  const done: Done[] = []
  let next = 0
  const goOn = async () => {
    for (let place = next++; place < items.length; place = next++) {
      // oxlint-disable-next-line no-await-in-loop -- that many of these loops run at once
      done[place] = await work(items[place]!, place)
    }
  }
  await Promise.all(Array.from({ length: most }, goOn))
  return done
}
