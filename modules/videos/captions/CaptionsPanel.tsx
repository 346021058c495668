/*
 * Shows the captions of the open film, or the ways to make them while it has none. From speech, a
 * track's sound is extracted, transcribed, grouped into captions and split; from a script, the
 * text is spread over the length of the film. Both ways end in setCaptions, whose change is handed
 * to the film editor's run. Handlers read the film afresh with content.get(), so a change is built
 * on the film as it is at that moment. Films made of slides, and films of no length, get a
 * sentence instead.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { FileText, Mic, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { hasSound, lengthOf, withoutCaptions } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { groupWordsIntoCaptions, splitLongCaptions, splitWideCaptions } from '~/shared/recording/sound/captions'
import { type ScriptSegment, timeScript } from '~/shared/recording/sound/timeScript'
import { transcribeSound } from '~/shared/recording/sound/transcribeSound'
import { extractTrackAudio } from '~/modules/videos/sound/extractAudio'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingAI } from '~/shared/connections/MissingAI'
import { usePart } from '~/shared/editor/observable'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Problem } from '~/shared/ui/Problem'
import { Progress } from '~/shared/ui/Progress'
import { Select } from '~/shared/ui/Select'
import { Tabs } from '~/shared/ui/Tabs'
import { captionsOf, removeCaptions, setCaptions } from './captionCommands'
import { CaptionList } from './CaptionList'
import { CaptionLookFields } from './CaptionLookFields'
import { ScriptEditor } from './ScriptEditor'

/** Writes captions from what is heard on a track. */
function useSpeech(onDone: () => void) {
  const { t } = useTranslation('videos')
  const { content, files, run, workspaceId } = useFilmEditor()
  const { data: brand } = useBrandFonts(workspaceId)
  // Progress from 0 to 1 over both stages: extraction fills the first 0.3, transcription the other
  // 0.7. Half of the extraction shows 0.15, half of the transcription 0.3 + 0.35 = 0.65.
  const [part, setPart] = useState(0)
  const closing = useRef<AbortController>(undefined)
  const name = t('panels.captions', 'Captions')
  const speech = useMutation({
    meta: { tellsFailure: true },
    networkMode: 'always',
    mutationFn: async (trackId: string) => {
      setPart(0)
      // An aborted controller stays aborted, so each run needs a new one. It is held in a ref so
      // that cancel reaches the one now in use.
      closing.current = new AbortController()
      const { signal } = closing.current
      // Extraction is not given the signal, so a cancel during it takes effect at the check that
      // follows.
      const audio = await extractTrackAudio(content.get(), trackId, files, (done) => setPart(done * 0.3))
      if (!audio) throw new Error(t('captions.silent', 'There is no sound on this track'))
      signal.throwIfAborted()
      const words = await transcribeSound(audio.sound, (done) => setPart(0.3 + done * 0.7), signal)
      // A cancel may come just as the last words arrive. Without this second check the captions
      // would still be written into the film.
      signal.throwIfAborted()
      // Works from the inside out: words become captions, then those with too much text for a line
      // are parted, and last those that stay too long in time.
      const captions = splitLongCaptions(splitWideCaptions(groupWordsIntoCaptions(words)))
      if (captions.length === 0) throw new Error(t('captions.nobody', 'Nobody speaks on this track'))
      // Caption times count from the start of the extracted sound, so they must be moved to film
      // time. With an offset of 1500, a caption from 200 to 900 lands at 1700 to 2400.
      const offset = audio.timelineOffsetMs
      const placed = captions.map((one) => ({ ...one, startMs: one.startMs + offset, endMs: one.endMs + offset }))
      // The film is read again here, because it may have been edited during the transcription; the
      // film read at the start would undo such edits.
      run(setCaptions(content.get(), placed, name, brand?.roles.body))
      onDone()
    },
  })
  return {
    begin: speech.mutate,
    // The abort makes the mutation fail with an AbortError, which is left out of the problem
    // below, so that cancelling shows no failure.
    cancel: () => closing.current?.abort(),
    isRunning: speech.isPending,
    part,
    problem: speech.error && speech.error.name !== 'AbortError' ? failureText(speech.error) : undefined,
  }
}

/** How captions come into the film: from what is said, or from a script. */
function MakeCaptions({ onDone, onCancel }: { onDone: () => void; onCancel?: () => void }) {
  const { t } = useTranslation('videos')
  const { content, run, workspaceId } = useFilmEditor()
  const { data: brand } = useBrandFonts(workspaceId)
  const tracks = usePart(content, (film) => film.tracks)
  const { data: hasProvider } = useQuery(aiProviderQuery)
  // A track counts when it is not muted and at least one of its clips has sound without being
  // ducked automatically.
  const heard = tracks.filter(({ clips, muted }) => !muted && clips.some((clip) => hasSound(clip) && !clip.autoDuck))
  // The first video track with sound is preferred, then whichever track is heard first. With none,
  // this is undefined and the speech button is disabled.
  const usual = heard.find(({ type }) => type === 'video') ?? heard[0]
  // Stays undefined until somebody picks a track, so the usual one keeps following the film up to
  // then.
  const [trackId, setTrackId] = useState<string>()
  const [isScript, setScript] = useState(false)
  const speech = useSpeech(onDone)
  const name = t('panels.captions', 'Captions')

  const useScript = (script: ScriptSegment[]) => {
    const film = content.get()
    // The length is measured without the captions, so that old ones can't stretch the time over
    // which the new ones are spread.
    const change = setCaptions(film, timeScript(script, lengthOf(withoutCaptions(film))), name, brand?.roles.body)
    // The script is stored in the same change as its captions, and ScriptEditor finds it there
    // when it is opened again.
    run({ ...change, film: { ...change.film, script } })
    onDone()
  }
  if (speech.isRunning)
    return (
      <div className="grid gap-3 px-4">
        <p className="text-sm">{t('captions.writing', 'Writing down what is said…')}</p>
        <Progress label={t('captions.writing', 'Writing down what is said…')} value={speech.part} />
        <Button loading={false} onClick={speech.cancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </div>
    )
  // Compared with false on purpose: while the query is loading the value is undefined, and the
  // script field should not flash up then.
  const wantsScript = isScript || hasProvider === false
  return (
    <div className="grid gap-3 overflow-y-auto px-4 pb-4">
      {hasProvider === false && (
        <MissingAI
          text={t(
            'captions.noProvider',
            'AI is not available here yet, so speech cannot be turned into text. Paste the script instead.',
          )}
        />
      )}
      {!wantsScript && (
        <>
          <p className="text-sm text-muted-foreground">
            {t('captions.intro', 'What is said in the video becomes captions, which you can correct.')}
          </p>
          {heard.length > 1 && (
            <Select
              label={t('captions.track', 'Who speaks is on')}
              value={trackId ?? usual?.id}
              options={heard.map((track) => ({ value: track.id, label: track.name }))}
              onChange={setTrackId}
            />
          )}
          <Button
            variant="primary"
            icon={Mic}
            disabled={!usual}
            onClick={() => usual && speech.begin(trackId ?? usual.id)}
          >
            {t('captions.fromSpeech', 'Captions from speech')}
          </Button>
          <Button icon={FileText} onClick={() => setScript(true)}>
            {t('captions.takeScript', 'Use the script')}
          </Button>
        </>
      )}
      {speech.problem && <Problem>{speech.problem}</Problem>}
      {wantsScript && <ScriptEditor onUse={useScript} />}
      {onCancel && (
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
      )}
    </div>
  )
}

export function CaptionsPanel() {
  const { t } = useTranslation('videos')
  const { content, run } = useFilmEditor()
  const clips = usePart(content, captionsOf)
  const isInSlides = usePart(content, ({ slides }) => slides !== undefined)
  // Without any length there is neither sound to transcribe nor time to spread a script over.
  const isEmpty = usePart(content, (film) => lengthOf(film) === 0)
  const [isMaking, setMaking] = useState(false)
  const [tab, setTab] = useState<'lines' | 'look'>('lines')
  // The first clip stands for all of them in the look tab, since captions share one look. It is
  // undefined when the track exists but holds no clips.
  const first = clips?.[0]
  if (isInSlides || isEmpty)
    return (
      <p className="px-4 text-sm text-muted-foreground">
        {isInSlides
          ? t('captions.noSlides', 'Videos made of slides have no captions. Put text on the slides instead.')
          : t('captions.emptyFilm', 'Add a video first. What is said in it can then become captions.')}
      </p>
    )
  // An empty caption track leads here just as a missing one does. Cancel is offered only when
  // there are captions to go back to; otherwise the panel would have nothing else to show.
  if (!clips || !first || isMaking)
    return <MakeCaptions onDone={() => setMaking(false)} onCancel={first && (() => setMaking(false))} />
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <div className="flex items-center justify-between ps-4 pe-2 pb-2">
        <Tabs
          label={t('panels.captions', 'Captions')}
          value={tab}
          onChange={setTab}
          tabs={[
            { value: 'lines', label: t('captions.lines', 'Lines'), count: clips.length },
            { value: 'look', label: t('captions.look', 'Look') },
          ]}
        />
        <MoreMenu
          size="sm"
          label={t('captions.more', 'More for captions')}
          entries={[
            { label: t('captions.again', 'Make them again'), icon: Mic, onSelect: () => setMaking(true) },
            {
              label: t('captions.remove', 'Delete captions'),
              icon: Trash2,
              danger: true,
              // Once the track is gone captionsOf gives undefined, and the panel turns to the
              // making view by itself.
              onSelect: () => run(removeCaptions(content.get())),
            },
          ]}
        />
      </div>
      {tab === 'lines' ? (
        <CaptionList clips={clips} />
      ) : (
        <div className="overflow-y-auto pt-2">
          <CaptionLookFields clip={first} />
        </div>
      )}
    </div>
  )
}
