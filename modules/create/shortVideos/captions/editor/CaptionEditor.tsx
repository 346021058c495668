import { comma } from '~/packages/core/languages/comma'
import { Captions, Redo2, Save, Undo2 } from 'lucide-react'
import { useEffect, useMemo, useState, type KeyboardEvent } from 'react'
import { flushSync } from 'react-dom'
import { newCaptions, type CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import { correctWord } from '~/modules/create/shortVideos/captions/captionEdits'
import { captionDataEqual, type CaptionSegment } from '~/modules/create/shortVideos/captions/captions'
import { inBrandFont } from '~/modules/create/shortVideos/captions/captionLooks'
import { cuesOf, lastBegun } from '~/modules/create/shortVideos/captions/cues'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { usePart } from '~/shared/editor/observable'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { InkWindow } from '~/shared/ui/InkWindow'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Progress } from '~/shared/ui/Progress'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { useIsMobile, useMatchMedia } from '~/shared/ui/useMatchMedia'
import { BlurFields } from './BlurFields'
import { createCaptionPlayer, type CaptionPlayer } from './captionPlayer'
import { CaptionStage } from './CaptionStage'
import { CensorSheet, FieldTime } from './CensorSheet'
import { LooksPanel } from './LooksPanel'
import { SegmentList, SegmentListSheet } from './SegmentListSheet'
import { downloadSubtitles, useBurning } from './useBurning'
import { useCaptionGuard } from './useCaptionGuard'
import { useCaptionHistory, type CaptionEditing } from './useCaptionHistory'
import { hiddenKey, useCensoring, type CensorResult } from './useCensoring'
import { useSoundPeaks } from './useSoundPeaks'
import { WordStrip } from './WordStrip'
import { useRemoveWord, WordTools } from './WordTools'
import { WordsWanted } from './WordsWanted'

type Props = {
  id: string
  title: string
  /** Without captions. */
  film: Blob
  /** In seconds. */
  duration: number
  opened: CaptionData | undefined
  script: string
  /** Receives the film with its captions. */
  onBurnt: (film: Blob, data: CaptionData) => Promise<void>
  /** Says whether they are saved. */
  onSave: (data: CaptionData) => Promise<boolean>
  /** Once they are saved or burnt, and nothing holds the person here. */
  onDone: (how: 'burnt' | 'saved') => void
  onClose: () => void
}

/** The film with what was bleeped and blurred in it, as long as that is what the captions say. */
function useHiddenFilm(film: Blob, data: CaptionData, player: CaptionPlayer) {
  const [made, setMade] = useState<{ key: string; video: Blob }>()
  const video = made && made.key === hiddenKey(data) ? made.video : undefined
  const { words, censoredWordIndices } = data
  useEffect(() => {
    // Until the film itself has the bleep nobody hears the word here, either.
    const silent = video ? [] : censoredWordIndices.flatMap((index) => words[index] ?? [])
    player.mute((time) => silent.some(({ start, end }) => time >= start && time <= end))
  }, [player, video, words, censoredWordIndices])
  return { film: video ?? film, isMade: video !== undefined, setMade }
}

/** Corrects the captions of a film, gives them a look, and hides what is not for everybody. */
export function CaptionEditor(props: Props) {
  const { id, title, film, duration, opened, script, onBurnt, onSave, onDone, onClose } = props
  const { t } = useTranslation('glinto')
  const isPhone = useIsMobile()
  const [player] = useState(createCaptionPlayer)
  const editing = useCaptionHistory(opened ?? newCaptions([], duration))
  const { data, change } = editing
  const [saved, setSaved] = useState(data)
  const [isSaving, setSaving] = useState(false)
  const [isCensoring, setCensoring] = useState(false)
  const hidden = useHiddenFilm(film, data, player)
  const hasWords = data.words.length > 0
  const isWorthKeeping = hasWords || data.blurRegions.length > 0
  const burning = useBurning(film, async (burnt, done) => {
    await onBurnt(burnt, done)
    flushSync(() => setSaved(done))
    onDone('burnt')
  })
  const isBurning = burning.mode === 'burning'
  const save = async () => {
    setSaving(true)
    const isSaved = await onSave({ ...data, isBurnt: false }).finally(() => setSaving(false))
    if (isSaved) flushSync(() => setSaved(data))
    return isSaved
  }
  useCaptionGuard(isWorthKeeping && saved !== data && !captionDataEqual(saved, data), save)
  const press = (event: KeyboardEvent) => {
    const isTyping = event.target instanceof Element && event.target.closest('input, textarea, [role="slider"]')
    const isCommand = event.metaKey || event.ctrlKey
    if (isTyping) return
    if (isCommand && event.key.toLowerCase() === 'z') (event.shiftKey ? editing.redo : editing.undo)?.()
    else if (event.key === ' ' && !(event.target instanceof HTMLButtonElement)) player.toggle()
    else return
    event.preventDefault()
  }
  const finishCensoring = ({ video, wordIndices, regions }: CensorResult) => {
    const next = { ...data, censoredWordIndices: wordIndices, blurRegions: regions }
    hidden.setMade({ key: hiddenKey(next), video })
    change(() => next)
    setCensoring(false)
    const told = [
      wordIndices.length > 0 &&
        t('captionEditor.wordsBleeped', '{{count}} word(s) bleeped', { count: wordIndices.length }),
      regions.length > 0 && t('captionEditor.regionsBlurred', '{{count}} region(s) blurred', { count: regions.length }),
    ].filter(Boolean)
    showToast({
      id: 'censoring',
      title: told.join(comma()) || t('captionEditor.censoringApplied', 'Censoring applied'),
    })
  }
  return (
    <InkWindow
      isForWork
      title={title}
      backLabel={t('common:back', 'Back')}
      onClose={onClose}
      onKeyDown={press}
      note={
        isBurning && (
          <span className="flex w-full max-w-72 items-center gap-2 text-xs whitespace-nowrap">
            {t('captions.burning', 'Burning captions')}
            <Progress label={t('captions.burning', 'Burning captions')} value={burning.progress / 100} />
          </span>
        )
      }
      tools={
        isBurning ? (
          <Button loading={false} onClick={burning.cancel}>
            {t('common:cancel', 'Cancel')}
          </Button>
        ) : (
          <>
            <IconButton
              icon={Undo2}
              label={t('common:undo', 'Undo')}
              disabled={isCensoring || !editing.undo}
              onClick={editing.undo}
            />
            <IconButton
              icon={Redo2}
              label={t('captions.redo', 'Redo')}
              disabled={isCensoring || !editing.redo}
              onClick={editing.redo}
            />
            <MoreMenu
              entries={[
                {
                  label: t('captions.saveSubtitles', 'Save as subtitles (.srt)'),
                  icon: Captions,
                  disabled: !hasWords,
                  onSelect: () => void downloadSubtitles(data),
                },
                ...(isPhone
                  ? [
                      {
                        label: t('captions.saveForLater', 'Save for later'),
                        icon: Save,
                        disabled: !isWorthKeeping || isCensoring,
                        onSelect: () => void save().then((isSaved) => isSaved && onDone('saved')),
                      },
                    ]
                  : []),
              ]}
            />
            {!isPhone && (
              <Button
                disabled={!isWorthKeeping || isCensoring}
                loading={isSaving}
                onClick={() => save().then((isSaved) => isSaved && onDone('saved'))}
              >
                {t('captions.saveForLater', 'Save for later')}
              </Button>
            )}
            <Button
              variant="primary"
              disabled={!isWorthKeeping || isCensoring}
              loading={false}
              onClick={() => {
                player.pause()
                return burning.burn(data)
              }}
            >
              {t('captions.burn', 'Burn captions')}
            </Button>
          </>
        )
      }
    >
      <Workplace
        key={isCensoring ? 'censoring' : 'editing'}
        {...{ id, film, duration, script, editing, player, isCensoring }}
        shownFilm={hidden.film}
        isHidden={hidden.isMade}
        onCensoring={setCensoring}
        onCensored={finishCensoring}
      />
    </InkWindow>
  )
}

type WorkplaceProps = Pick<Props, 'id' | 'film' | 'duration' | 'script'> & {
  editing: CaptionEditing
  player: CaptionPlayer
  shownFilm: Blob
  /** The film that is shown has its bleeps and fields already. */
  isHidden: boolean
  isCensoring: boolean
  onCensoring: (isCensoring: boolean) => void
  onCensored: (result: CensorResult) => void
}
type Tool = 'words' | 'looks'

function Workplace(props: WorkplaceProps) {
  const { id, film, duration, script, editing, player, shownFilm, isHidden, isCensoring, onCensoring, onCensored } =
    props
  const { t } = useTranslation('glinto')
  const { data, change } = editing
  const isPhone = useIsMobile()
  const [tool, setTool] = useState<Tool>('words')
  const [chosen, setChosen] = useState<number>()
  const [field, setField] = useState<string>()
  const [writing, setWriting] = useState<number>()
  const peaks = useSoundPeaks(film, id)
  const remove = useRemoveWord(editing)
  const { data: brand } = useBrandFonts(useWorkspaceId())
  const censoring = useCensoring(film, data, onCensored)
  const { selected, regions } = censoring
  const shown = useMemo((): CaptionData => {
    if (isCensoring)
      // Fields are drawn where they lie in the film, so the picture stays where it is.
      return { ...data, censoredWordIndices: [...selected], blurRegions: regions, zoomKeyframes: [] }
    return isHidden ? { ...data, blurRegions: [] } : data
  }, [data, isCensoring, selected, regions, isHidden])
  const choose = (index: number) => {
    if (isCensoring) censoring.toggle(index)
    else setChosen(index)
    player.seek(data.words[index]?.start ?? 0)
  }
  const hasWords = data.words.length > 0
  const place = chosen !== undefined && chosen < data.words.length ? chosen : undefined
  const side = isCensoring ? (
    <CensorSheet
      {...{ censoring, player, duration }}
      chosen={field}
      onChoose={setField}
      onClose={() => onCensoring(false)}
    />
  ) : (
    <LooksPanel editing={editing} chosen={place} />
  )
  return (
    <div className="flex min-h-0 flex-1 overflow-hidden rounded-t-xl bg-background max-md:flex-col">
      <div className="flex min-h-0 min-w-0 flex-1 flex-col">
        <div className="flex min-h-0 flex-1">
          <Lines data={shown} player={player} onChange={change} onChoose={choose} onWriting={setWriting} />
          <div className="flex min-w-0 flex-1 bg-stage p-3 md:p-6">
            <CaptionStage film={isCensoring ? film : shownFilm} data={shown} player={player}>
              {isCensoring && (
                <BlurFields
                  {...{ regions, player, duration }}
                  onChange={censoring.setRegions}
                  chosen={field}
                  onChoose={setField}
                />
              )}
            </CaptionStage>
          </div>
        </div>
        {(!isPhone || tool === 'words' || isCensoring) && (
          <div className="shrink-0 border-t">
            <WordTools
              {...{ editing, player, duration, isCensoring }}
              chosen={place}
              onChoose={setChosen}
              onWriting={setWriting}
              onCensor={() => {
                player.pause()
                onCensoring(true)
              }}
            />
            {hasWords ? (
              <WordStrip
                {...{ player, peaks, writing, isCensoring }}
                data={shown}
                chosen={isCensoring ? undefined : place}
                onChoose={choose}
                onWriting={setWriting}
                onWrite={(index, text) =>
                  text.trim() ? change((before) => correctWord(before, index, text)) : remove(index)
                }
                onRemove={remove}
              />
            ) : (
              <WordsWanted
                {...{ film, duration, script }}
                onWords={(words, isEstimated) =>
                  editing.begin({
                    ...newCaptions(words, duration, { style: inBrandFont(data.style, brand?.roles.body), isEstimated }),
                    blurRegions: data.blurRegions,
                  })
                }
              />
            )}
            {isCensoring && <FieldTime {...{ censoring, player, duration }} chosen={field} />}
          </div>
        )}
      </div>
      {(!isPhone || tool === 'looks' || isCensoring) && writing === undefined && (
        <aside className="shrink-0 overflow-y-auto border-s p-4 max-md:h-[40dvh] max-md:border-t md:w-72 lg:w-90">
          {side}
        </aside>
      )}
      {isPhone && !isCensoring && writing === undefined && (
        <div className="shrink-0 border-t p-2">
          <SegmentedRadioGroup
            isWide
            hideLabel
            label={t('captions.tool', 'Tool')}
            options={[
              { value: 'words', label: t('captions.wordsTool', 'Words') },
              { value: 'looks', label: t('captions.looks', 'Looks') },
            ]}
            value={tool}
            onChange={setTool}
          />
        </div>
      )}
    </div>
  )
}

type LinesProps = {
  data: CaptionData
  player: CaptionPlayer
  onChange: CaptionEditing['change']
  onChoose: (index: number) => void
  onWriting: (index: number) => void
}

/** The lines beside the film, on narrower windows behind a button. */
function Lines({ data, player, onChange, onChoose, onWriting }: LinesProps) {
  const { t } = useTranslation('glinto')
  const isWide = useMatchMedia('(min-width: 1280px)')
  const [isOpen, setOpen] = useState(false)
  const cues = useMemo(() => cuesOf(data), [data])
  const { captionOffset, isEstimated } = data
  const current = usePart(player.time, (time) => lastBegun(cues, time + captionOffset / 1000))
  const firstOf = ({ id }: CaptionSegment) => cues.find((cue) => cue.id === id)?.first ?? 0
  const list = {
    segments: cues,
    captionOffset,
    currentTime: player.time.get(),
    selected: cues[current]?.id,
    onSelect: (segment: CaptionSegment) => {
      // The sheet would lie over the words to which it leads.
      setOpen(false)
      onChoose(firstOf(segment))
    },
    onEdit: (segment: CaptionSegment) => {
      setOpen(false)
      onWriting(firstOf(segment))
    },
  }
  if (cues.length === 0) return null
  const timing = isEstimated && (
    <div className="grid gap-2 border-t p-4 text-sm">
      <p className="font-medium">{t('captions.checkTiming', 'Check the timing')}</p>
      <Slider
        label={t('captions.offset', 'Captions come earlier by')}
        unit="ms"
        min={-1500}
        max={1500}
        step={50}
        value={captionOffset}
        onChange={(next) => onChange((before) => ({ ...before, captionOffset: next }), 'offset')}
      />
      <Button size="sm" onClick={() => onChange((before) => ({ ...before, isEstimated: false }))}>
        {t('captions.timingFits', 'It fits')}
      </Button>
    </div>
  )
  if (isWide)
    return (
      <aside className="flex w-72 shrink-0 flex-col border-e">
        <h2 className="px-4 py-3 text-sm font-medium">
          {t('captions.lines', 'Lines')} <span className="text-muted-foreground">{cues.length}</span>
        </h2>
        <div className="min-h-0 flex-1 overflow-y-auto">
          <SegmentList {...list} />
        </div>
        {timing}
      </aside>
    )
  return (
    <>
      <div className="absolute z-sticky grid gap-2 p-3">
        <Button size="sm" onClick={() => setOpen(true)}>
          {isEstimated ? t('captions.checkTiming', 'Check the timing') : t('captions.lines', 'Lines')}
        </Button>
      </div>
      <SegmentListSheet {...list} isOpen={isOpen} onClose={() => setOpen(false)} footer={timing || undefined} />
    </>
  )
}
