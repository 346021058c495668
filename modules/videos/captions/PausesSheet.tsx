/*
 * Finds the pauses and filler words of one clip, lists them with ticks, and cuts the ticked ones
 * out together. With a speech provider the clip is transcribed; without one its wave shows where
 * it is quiet. What is found is kept in source time, then placed in the film again at every
 * render, for each piece the clip has become. That is why the film can be edited while the sheet
 * is open: moving or splitting the clip needs no new search.
 */
import { useQuery } from '@tanstack/react-query'
import { Play } from 'lucide-react'
import { useState } from 'react'
import { mediaLooks } from '~/modules/videos/media/mediaLooks'
import type { Wave } from '~/modules/videos/media/mediaWorker'
import { rangesInFilm, rangesInSource, removeRangesFromClips } from '~/modules/videos/model/cutRanges'
import { clipsOf, findClip, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { formatMinutesSeconds } from '~/modules/videos/model/timecode'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { FilmstripFrame } from '~/modules/videos/timeline/FilmstripFrame'
import { extractClipAudio } from '~/modules/videos/sound/extractAudio'
import { findRemovableRanges, type RemovableRange, type TranscriptWord } from '~/shared/recording/sound/removableRanges'
import { spokenStretches } from '~/modules/videos/sound/spokenStretches'
import { transcribeSound } from '~/shared/recording/sound/transcribeSound'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { Progress } from '~/shared/ui/Progress'
import { Sheet } from '~/shared/ui/Sheet'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'

/** Their times are those of the source: the film may be changed while the list is open. */
type Found = { ranges: RemovableRange[]; hasWords: boolean }

/** What can go of a clip, by the words in it. */
function removableOf(clip: VideoClip, words: TranscriptWord[]): RemovableRange[] {
  // Word times run at the speed of the source, while the clip's duration is the time it plays.
  // Dividing by the rate makes them comparable: at rate 2, a word at 6 is heard at 3.
  const rate = clip.playbackRate ?? 1
  // A word may lack a time. It stays undefined, as dividing would make it NaN.
  const inClip = (time: number | undefined) => (time === undefined ? undefined : time / rate)
  const spoken = words.map((word) => ({ ...word, start: inClip(word.start), end: inClip(word.end) }))
  // The ranges count from the start of the clip, not of the film. Setting startTime to 0 makes
  // both the same, so the conversion to source time adds no shift from the clip's place in the
  // film.
  return rangesInSource({ ...clip, startTime: 0 }, findRemovableRanges(spoken, clip.duration))
}

/**
 * The clip's share of its source ends at trimStart plus its duration at source speed: trimmed by
 * 1000, lasting 4000 at rate 1.5, it covers 1000 to 7000.
 */
const cutOff = ({ trimStart, duration, playbackRate = 1 }: VideoClip, wave: Wave): TranscriptWord[] =>
  spokenStretches(wave, trimStart, trimStart + duration * playbackRate)

/** Pauses and fillers of a clip. All that stay ticked are cut out at once. */
export function PausesSheet({ clipId, onClose }: { clipId: string; onClose: () => void }) {
  const { t } = useTranslation('videos')
  const { formatNumber } = useLocaleFormat()
  const { content, files, player, run } = useFilmEditor()
  const { data: hasProvider } = useQuery(aiProviderQuery)
  // The clip is frozen as it was on opening. It is part of the query key, so a live clip would
  // start the search again at each edit.
  const [clip] = useState(() => findClip(content.get(), clipId))
  // The ids of the clips that existed on opening. A clip missing from this set was made later and
  // may be a piece of this one.
  const [before] = useState(() => new Set(clipsOf(content.get()).map(({ id }) => id)))
  const [part, setPart] = useState(0)
  // Holds the source starts of the ranges that were unticked, so an empty set means that
  // everything is cut. Source starts survive moves and splits, which film times would not.
  const [kept, setKept] = useState<ReadonlySet<number>>(new Set())
  // Runs only once it is known whether there is a provider, else it would search the wave while
  // that answer is loading. The result never goes stale while the sheet is open, and is dropped as
  // soon as it closes.
  const found = useQuery({
    queryKey: ['film-pauses', clip, hasProvider],
    enabled: clip !== undefined && hasProvider !== undefined,
    networkMode: 'always',
    retry: false,
    gcTime: 0,
    staleTime: 'static',
    queryFn: async ({ signal }): Promise<Found> => {
      if (!clip) return { ranges: [], hasWords: false }
      // Sound levels can't tell words apart, so this way finds only pauses. hasWords tells the
      // list to say so.
      if (!hasProvider) {
        const key = clip.storageKey ?? ''
        const wave = await mediaLooks('wave', key, () => files.sourceOf(key))
        return { ranges: wave ? removableOf(clip, cutOff(clip, wave)) : [], hasWords: false }
      }
      const sound = await extractClipAudio(clip, files)
      // The signal belongs to the query, which aborts it when the sheet closes before the
      // transcription is done.
      const words = sound ? await transcribeSound(sound, setPart, signal) : []
      return { ranges: removableOf(clip, words), hasWords: true }
    },
  })
  // Rounds to tenths of a second: 1240 ms becomes 12 tenths, shown as 1.2.
  const seconds = (ms: number) => `${formatNumber(Math.round(ms / 100) / 10)} s`
  const nameOf = ({ kind, text, start, end }: RemovableRange) =>
    kind === 'filler'
      ? t('pauses.filler', '“{{text}}”', { text: text ?? '' })
      : t('pauses.pause', 'Pause of {{length}}', { length: seconds(end - start) })

  // Whoever splits it meanwhile has made clips that are new, of the same source.
  const pieces = clipsOf(useObservable(content)).filter(
    ({ id, type, storageKey }) =>
      id === clipId || (!before.has(id) && type === clip?.type && storageKey === clip.storageKey),
  )
  // Each range carries its piece, for the cut and the filmstrip, besides its times in the film and
  // in the source.
  const ranges = pieces.flatMap((piece) =>
    rangesInFilm(piece, found.data?.ranges ?? []).map((range) => ({ ...range, piece })),
  )
  // Matching goes by source start alone, so ranges of two pieces that begin at the same source
  // time share one tick.
  const chosen = ranges.filter(({ source }) => !kept.has(source.start))
  // Adds up film time, which is what the film gets shorter by, not the length in the source.
  const total = chosen.reduce((sum, { start, end }) => sum + end - start, 0)
  // Counts everything found, ticked or not, so the heading stays the same while ticks change.
  const count = (kind: RemovableRange['kind']) => ranges.filter((range) => range.kind === kind).length
  const pauses = t('pauses.foundPauses', '{{count}} pauses', {
    count: count('pause'),
    defaultValue_one: '{{count}} pause',
  })
  const fillers = t('pauses.foundFillers', '{{count}} filler words', {
    count: count('filler'),
    defaultValue_one: '{{count}} filler word',
  })
  const toggle = (start: number, isCut: boolean) => {
    // The set is copied because React skips the render when it is given the same object.
    const next = new Set(kept)
    // A tick means cut and the set lists what is kept, so ticking takes the start out.
    if (isCut) next.delete(start)
    else next.add(start)
    setKept(next)
  }
  const cut = () => {
    // Sorts the chosen ranges by piece. Comparing objects works because every range holds the very
    // piece from this render's list. All pieces go into one change, so no cut shifts the film
    // under the next.
    const cuts = pieces.map((clip) => ({ clip, ranges: chosen.filter(({ piece }) => piece === clip) }))
    run(removeRangesFromClips(content.get(), cuts))
    onClose()
  }
  return (
    <Sheet
      title={t('pauses.title', 'Pauses and filler words')}
      isModal={false}
      onClose={onClose}
      footer={
        <Button variant="primary" disabled={chosen.length === 0} onClick={cut}>
          {t('pauses.cut', 'Cut {{count}}, {{length}} in all', { count: chosen.length, length: seconds(total) })}
        </Button>
      }
    >
      <QueryView
        query={found}
        skeleton={
          <div className="grid gap-3 p-4 text-sm">
            {t('pauses.listening', 'Listening to the clip…')}
            <Progress label={t('pauses.listening', 'Listening to the clip…')} value={hasProvider ? part : undefined} />
          </div>
        }
      >
        {({ hasWords }) => (
          <div className="grid gap-1 p-4 text-sm">
            <p className="font-medium">
              {ranges.length === 0
                ? t('pauses.none', 'No pauses were found')
                : hasWords
                  ? t('pauses.found', '{{pauses}} and {{fillers}}', { pauses, fillers })
                  : pauses}
            </p>
            {!hasWords && (
              <p className="text-muted-foreground">
                {t(
                  'pauses.noProvider',
                  'No speech provider is connected, so only quiet moments can be found, and no filler words.',
                )}
              </p>
            )}
            <ul className="mt-2 grid">
              {ranges.map((range) => (
                <li key={`${range.piece.id} ${range.source.start}`} className="flex min-h-9 items-center gap-2">
                  <span className="flex-1">
                    <Checkbox
                      label={nameOf(range)}
                      value={!kept.has(range.source.start)}
                      onChange={(isCut) => toggle(range.source.start, isCut)}
                    />
                  </span>
                  {mediaKindOf(range.piece) === 'video' && (
                    <FilmstripFrame clip={range.piece} height={28} offset={range.source.start} />
                  )}
                  <span className="tnum text-xs text-muted-foreground">{formatMinutesSeconds(range.start)}</span>
                  <IconButton
                    size="sm"
                    icon={Play}
                    label={t('pauses.play', 'Play it')}
                    onClick={() => player.show(Math.max(0, range.start - 500), range.end + 500)}
                  />
                </li>
              ))}
            </ul>
          </div>
        )}
      </QueryView>
    </Sheet>
  )
}
