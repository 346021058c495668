import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { isAddress } from '~/packages/core/meetings/recordingMedia'
import type { ListedRecording } from './recordings'

type Pictured = Pick<ListedRecording, 'poster_url'>

/** The pictures that stand for films, once they are known: one request for all of a list, which loads no film for them. */
export function usePosters(recordings: readonly Pictured[]): (recording: Pictured) => string | undefined {
  const stored = recordings.flatMap(({ poster_url }) => (poster_url && !isAddress(poster_url) ? poster_url : []))
  const { urls } = useBatchSignedUrls(stored, 'auto-live')
  return ({ poster_url }) => (isAddress(poster_url) ? poster_url : urls[poster_url ?? ''])
}
