import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { insertImageBlock } from '~/modules/documents/schema/pictures/insertImageBlock'
import { type MadeFrom, readMadeFrom } from '~/modules/documents/schema/pictures/madeFrom'
import {
  buildTextArtSvg,
  type TextArtLook,
  textArtLooks,
  textArtStyle,
} from '~/modules/documents/schema/pictures/textArt'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { textWidth } from '~/shared/writing/document/pageSettings'
import { leadingColors } from '~/shared/brand/brandColors'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { useChosenPicture } from './useChosenPicture'
import { useColorSwatches } from '~/modules/documents/ribbon/useColorSwatches'

const size = 64

/** A title in large painted letters. One that is in the text already can be written anew. */
export function TextArtDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { editor, settings } = useDocumentEditor()
  const picture = useChosenPicture(editor)
  const [before] = useState(() => {
    const made = readMadeFrom(picture.before?.madeFrom)
    return made?.kind === 'textArt' ? made : undefined
  })
  const [words, setWords] = useState(before?.words ?? '')
  const [look, setLook] = useState<TextArtLook>(before?.look ?? 'filled')
  const colors = leadingColors(useColorSwatches().swatches).map(({ value }) => value)
  const shown = words.trim() || t('textArt.example', 'Title')
  const names: Record<TextArtLook, string> = {
    filled: t('textArt.filled', 'Filled'),
    outlined: t('textArt.outlined', 'Outlined'),
    edged: t('textArt.edged', 'With an edge'),
    faded: t('textArt.faded', 'Faded'),
    striped: t('textArt.striped', 'Striped'),
    raised: t('textArt.raised', 'Raised'),
  }
  const save = () => {
    const drawn = buildTextArtSvg(words.trim(), textArtStyle(look, colors), size)
    const share = Math.min(1, textWidth(settings.get()) / drawn.width)
    const made: MadeFrom = { kind: 'textArt', words: words.trim(), look }
    const changes = {
      ...drawn,
      width: Math.round(drawn.width * share),
      height: Math.round(drawn.height * share),
      alt: words.trim(),
      madeFrom: JSON.stringify(made),
    }
    if (before) picture.change(changes)
    else insertImageBlock(editor, changes)
    onClose()
  }
  return (
    <Dialog
      title={t('textArt.title', 'Text art')}
      onClose={onClose}
      action={{ label: t('drawDialog.save', 'Insert into the text'), onClick: save, disabled: !words.trim() }}
    >
      <TextField label={t('textArt.words', 'Words')} autoFocus maxLength={80} value={words} onChange={setWords} />
      <fieldset aria-label={t('textArt.looks', 'Looks')} className="mt-4 grid grid-cols-2 gap-2 sm:grid-cols-3">
        {textArtLooks.map((one) => (
          <button
            key={one}
            type="button"
            aria-label={names[one]}
            aria-pressed={one === look}
            onClick={() => setLook(one)}
            className="flex h-20 items-center justify-center overflow-hidden rounded-md border bg-white p-1 hover:border-input aria-pressed:border-primary aria-pressed:ring-1 aria-pressed:ring-primary"
          >
            <img src={buildTextArtSvg(shown, textArtStyle(one, colors), size).src} alt="" className="max-h-full" />
          </button>
        ))}
      </fieldset>
    </Dialog>
  )
}
