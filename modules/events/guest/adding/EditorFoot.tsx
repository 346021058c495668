import { Sticker, Type } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import type { Edits } from './useEdits'

const stickers = ['🎉', '❤️', '😍', '🔥', '👏', '⭐', '🎂', '🥂', '😂', '🌈', '💐', '👑']

type Props = { edits: Edits; count: number; onFinish: () => Promise<unknown> }

/** What can be put on a photo, and the button that sends all of them. */
export function EditorFoot({ edits, count, onFinish }: Props) {
  const { t } = useTranslation('social')
  const [tool, setTool] = useState<'stickers' | 'words'>()
  const choose = (next: 'stickers' | 'words') => setTool(tool === next ? undefined : next)
  return (
    <footer className="grid shrink-0 gap-3 p-4">
      {tool === 'stickers' && (
        <div className="flex justify-center-safe gap-1 overflow-x-auto">
          {stickers.map((sticker) => (
            <button
              key={sticker}
              type="button"
              onClick={() => edits.put('sticker', sticker)}
              className="size-11 shrink-0 text-2xl"
            >
              {sticker}
            </button>
          ))}
        </div>
      )}
      {tool === 'words' && <CaptionTools edits={edits} />}
      <div className="flex items-center gap-2">
        <IconButton
          size="lg"
          iconSize={20}
          icon={Sticker}
          variant={tool === 'stickers' ? 'soft' : 'ghost'}
          aria-pressed={tool === 'stickers'}
          label={t('stickers', 'Stickers')}
          onClick={() => choose('stickers')}
        />
        <IconButton
          size="lg"
          iconSize={20}
          icon={Type}
          variant={tool === 'words' ? 'soft' : 'ghost'}
          aria-pressed={tool === 'words'}
          label={t('caption', 'Caption')}
          onClick={() => choose('words')}
        />
        <span className="flex-1" />
        <Button size="lg" variant="primary" loading={false} onClick={onFinish}>
          {t('addPhotosCount', {
            count,
            defaultValue_one: 'Add {{count}} photo',
            defaultValue_other: 'Add {{count}} photos',
          })}
        </Button>
      </div>
    </footer>
  )
}

/** They lie on people's photos, and stay the same in every theme. */
const captionColors = ['#fff', '#0f172a', '#f5cf6e', '#dd7541', '#2c5590', '#33493e']

function CaptionTools({ edits: { current, chosen, change, put } }: { edits: Edits }) {
  const { t } = useTranslation('social')
  const caption = current?.type === 'caption' ? current : undefined
  return (
    <div className="mx-auto grid w-full max-w-100 gap-3">
      <TextField
        hideLabel
        label={t('caption', 'Caption')}
        placeholder={t('captionHint', 'Write on the photo')}
        maxLength={80}
        value={caption?.content ?? ''}
        onChange={(content) => {
          if (caption) change(chosen, content ? { ...caption, content } : undefined)
          else put('caption', content)
        }}
      />
      {caption && (
        <fieldset aria-label={t('captionColor', 'Color')} className="flex justify-center gap-3">
          {captionColors.map((color) => (
            <button
              key={color}
              type="button"
              aria-label={color}
              aria-pressed={caption.color === color}
              onClick={() => change(chosen, { ...caption, color })}
              style={{ background: color }}
              className="touch-target relative size-8 rounded-full border aria-pressed:outline-2 aria-pressed:outline-offset-2 aria-pressed:outline-ring"
            />
          ))}
        </fieldset>
      )}
    </div>
  )
}
