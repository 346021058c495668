import { AArrowUp, Pause, Pencil, Play, Plus, Trash2, VolumeX, WrapText, ZoomIn } from 'lucide-react'
import {
  addWord,
  overrideWord,
  removeWord,
  sentenceAround,
  toggleLineBreak,
  toggleZoom,
} from '~/modules/create/shortVideos/captions/captionEdits'
import { lastBegun } from '~/modules/create/shortVideos/captions/cues'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable, usePart } from '~/shared/editor/observable'
import { clockText } from '~/shared/recording/clockText'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import type { CaptionPlayer } from './captionPlayer'
import type { CaptionEditing } from './useCaptionHistory'

type Props = {
  editing: CaptionEditing
  player: CaptionPlayer
  duration: number
  chosen: number | undefined
  onChoose: (index: number | undefined) => void
  onWriting: (index: number) => void
  isCensoring: boolean
  onCensor: () => void
}

const enlarged = [1, 1.4, 1.8]

/** Takes a word away, and says so where its bleep goes with it. */
export function useRemoveWord({ data, change }: CaptionEditing) {
  const { t } = useTranslation('glinto')
  return (index: number) => {
    const word = data.words[index]?.text ?? ''
    if (data.censoredWordIndices.includes(index))
      showToast({
        kind: 'info',
        title: t('captions.bleepGone', '“{{word}}” is heard again', { word }),
        text: t('captions.bleepGoneText', 'Its bleep went with the word. Undo brings both back.'),
      })
    change((before) => removeWord(before, index))
  }
}

/** What can be done with the chosen word, and where the film is. */
export function WordTools(props: Props) {
  const { editing, player, duration, chosen, onChoose, onWriting, isCensoring, onCensor } = props
  const { t } = useTranslation('glinto')
  const { data, change } = editing
  const isPlaying = useObservable(player.isPlaying)
  const tenths = usePart(player.time, (time) => Math.floor(time * 10))
  const remove = useRemoveWord(editing)
  const spoken = () => Math.max(0, lastBegun(data.words, player.time.get() + data.captionOffset / 1000))
  const at = () => chosen ?? spoken()
  const hasWords = data.words.length > 0
  const scale = data.wordOverrides.find(({ wordIndex }) => wordIndex === chosen)?.scale ?? 1
  const sentence = chosen === undefined ? undefined : sentenceAround(data, chosen)
  const isNear =
    sentence !== undefined &&
    data.zoomKeyframes.some(({ startTime, endTime }) => startTime < sentence.endTime && endTime > sentence.startTime)
  const add = () => {
    const after = hasWords ? at() : -1
    change((before) => addWord(before, after, t('captions.newWord', 'word')))
    onChoose(after + 1)
    onWriting(after + 1)
  }
  return (
    <div className="flex flex-wrap items-center gap-x-1 gap-y-2 px-3 py-1.5 md:grid md:grid-cols-[1fr_auto_1fr]">
      <div className="flex items-center gap-1">
        {!isCensoring && hasWords && (
          <>
            <Button variant="ghost" icon={Pencil} onClick={() => onWriting(at())}>
              {t('captions.editWord', 'Edit word')}
            </Button>
            <IconButton
              icon={AArrowUp}
              label={t('captions.enlarge', 'Enlarge the word')}
              aria-pressed={scale > 1}
              onClick={() => {
                const next = enlarged[(enlarged.findIndex((one) => one >= scale) + 1) % enlarged.length]
                change((before) => overrideWord(before, at(), { scale: next }))
              }}
            />
            <IconButton
              icon={WrapText}
              label={t('captions.breakLine', 'Begin or join a line here')}
              onClick={() => change((before) => toggleLineBreak(before, at()))}
            />
            <IconButton icon={Plus} label={t('captions.addWord', 'Add a word')} onClick={add} />
            <IconButton
              icon={Trash2}
              label={t('captions.removeWord', 'Remove the word')}
              onClick={() => remove(at())}
            />
            <IconButton
              icon={ZoomIn}
              label={t('captions.closer', 'Come closer at this sentence')}
              aria-pressed={isNear}
              onClick={() => change((before) => toggleZoom(before, at()))}
            />
          </>
        )}
      </div>
      <div className="tnum flex items-center gap-2 text-sm">
        <IconButton
          size="lg"
          variant="soft"
          icon={isPlaying ? Pause : Play}
          label={isPlaying ? t('captions.pause', 'Pause') : t('captions.play', 'Play')}
          onClick={player.toggle}
        />
        <span>
          <span className="font-medium">
            {clockText(tenths * 100)}.{tenths % 10}
          </span>{' '}
          <span className="text-muted-foreground">/ {clockText(duration * 1000)}</span>
        </span>
      </div>
      <div className="flex justify-end max-md:ms-auto">
        {!isCensoring && (
          <Button variant="ghost" icon={VolumeX} onClick={onCensor}>
            {t('captions.bleepAndBlur', 'Bleep and blur')}
          </Button>
        )}
      </div>
    </div>
  )
}
