import { ImagePlus, Pipette, Trash2 } from 'lucide-react'
import type { ChromaKeySettings } from '~/modules/videos/effects/chromaKey'
import { clipOfMedia } from '~/modules/videos/model/addCommands'
import { changeClip } from '~/modules/videos/model/clipCommands'
import { putBehind } from '~/modules/videos/model/mediaCommands'
import type { VideoClip } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { ClipThumbnail } from '~/modules/videos/timeline/ClipThumbnail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable, usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Slider } from '~/shared/ui/Slider'
import { heading, section } from './sections'

const label = text('videos:step.key', 'Remove a color')

/** What else of the film can stand behind a clip. */
function BackgroundMenu({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, run } = useFilmEditor()
  const names = useTrackNames()
  const media = usePart(content, (film) => film.media)
  const offered = media?.filter(({ type, storageKey }) => type !== 'audio' && storageKey !== clip.storageKey) ?? []
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button size="sm" icon={ImagePlus}>
          {t('key.behind', 'Put behind it')}
        </Button>
      }
      entries={[
        ...offered.map((one) => ({
          label: one.name,
          mark: (
            <span className="h-6 w-10">
              <ClipThumbnail clip={clipOfMedia(one)} />
            </span>
          ),
          onSelect: () => run(putBehind(content.get(), clip.id, one, names)),
        })),
        ...(offered.length > 0 ? (['line'] as const) : []),
        { label: t('addMedia', 'Add media'), onSelect: () => openPanel('media') },
      ]}
    />
  )
}

/** Lets one see through a colour, such as the green behind somebody. */
export function KeyFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, keying, run, runLive, settle } = useFilmEditor()
  const isInSlides = usePart(content, ({ slides }) => slides !== undefined)
  const isPicking = useObservable(keying) === clip.id
  const { chromaKey } = clip
  const set = (changes: Partial<ChromaKeySettings>) =>
    chromaKey && runLive(changeClip(content.get(), clip.id, { chromaKey: { ...chromaKey, ...changes } }, label))
  const fields = [
    { name: 'similarity', label: t('key.reach', 'Reach'), most: 0.6 },
    { name: 'smoothness', label: t('key.edge', 'Soft edge'), most: 1 },
    { name: 'spillSuppression', label: t('key.shine', 'Green shine'), most: 1 },
  ] as const
  const { r = 0, g = 0, b = 0 } = chromaKey?.keyColor ?? {}
  return (
    <div className={section}>
      <div className="flex h-6 items-center justify-between">
        <h2 className={heading}>{t('key.title', 'Green screen')}</h2>
        {chromaKey && (
          <IconButton
            size="sm"
            icon={Trash2}
            label={t('key.remove', 'Show the color again')}
            onClick={() => run(changeClip(content.get(), clip.id, { chromaKey: undefined }, label))}
          />
        )}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        {chromaKey && (
          <span className="size-7 rounded-md border" style={{ backgroundColor: `rgb(${r} ${g} ${b})` }} aria-hidden />
        )}
        <Button
          size="sm"
          icon={Pipette}
          aria-pressed={isPicking}
          onClick={() => keying.set(isPicking ? undefined : clip.id)}
        >
          {chromaKey ? t('key.other', 'Other color') : t('key.pick', 'Click the color')}
        </Button>
        {chromaKey && !isInSlides && <BackgroundMenu clip={clip} />}
      </div>
      {chromaKey &&
        fields.map(({ name, label: words, most }) => (
          <Slider
            key={name}
            size="sm"
            label={words}
            unit="%"
            value={Math.round((chromaKey[name] / most) * 100)}
            onChange={(value) => set({ [name]: (value / 100) * most })}
            onCommit={settle}
          />
        ))}
    </div>
  )
}
