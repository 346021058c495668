/*
 * Reads the text in the selected elements and offers it for copying or for adding to the page,
 * whole or line by line. Pressing the button starts a mutation that copies the selection, makes a
 * picture of it and hands that to extractElementText, along with a reader it can call for printed
 * text. The modules for this are loaded on first use. The result stays in the panel's state, apart
 * from the selection, so it remains on show when something else is selected.
 */
import { useMutation } from '@tanstack/react-query'
import { Copy, Plus, ScanText } from 'lucide-react'
import { useState } from 'react'
import { takeCopy } from '~/modules/canvas/commands/copyElements'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import type { ReadText } from '~/modules/canvas/reading/extractElementText'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingAI } from '~/shared/connections/MissingAI'
import { carry } from '~/shared/drawing/panels/carrying'
import { useEditorAdapter } from '~/shared/drawing/panels/editorAdapter'
import { notifyGatewayError } from '~/shared/errors/notifyGatewayError'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { layerName } from './layerRows'

/** What was read, line by line: each can be put on the page by itself. */
function ReadLines({ found: { text, isPrintedOnly } }: { found: ReadText }) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  // Blank lines get no entry, and the others are shown as read but trimmed when added. "Cut", an
  // empty line and "  Colour " make two entries, and the second is added as "Colour". The buttons
  // for the whole text keep the blank lines and spaces.
  const lines = text.split('\n').filter((line) => line.trim())
  // The toast waits for the clipboard, so it does not claim a copy when the browser refuses one.
  const copy = async () => {
    await navigator.clipboard.writeText(text)
    showToast({ title: t('canvas.ocr.copied', 'Text copied') })
  }
  return (
    <section className="pt-4">
      <div className="flex gap-2 pb-3">
        <Button size="sm" icon={Copy} onClick={copy}>
          {t('canvas.ocr.copy', 'Copy text')}
        </Button>
        <Button size="sm" icon={Plus} onClick={() => adapter.addText(text)}>
          {t('canvas.ocr.add', 'Add to page')}
        </Button>
      </div>
      {isPrintedOnly && (
        <div className="pb-3">
          <MissingAI
            text={t(
              'canvas.ocr.printedOnly',
              'AI is not available here yet, so this browser read the printed text itself. It knows Norwegian and English: check words in other languages.',
            )}
          />
        </div>
      )}
      <ul className="grid gap-1">
        {lines.map((line, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- two lines may say the same
          <li key={index}>
            <button
              type="button"
              draggable
              title={t('canvas.ocr.addLine', 'Add this line to the page')}
              onDragStart={(event) => carry(event, (place) => adapter.addText(line.trim(), { place }))}
              onClick={() => adapter.addText(line.trim())}
              className="w-full rounded-md border bg-card px-3 py-1.5 text-start text-sm wrap-anywhere hover:bg-hover"
            >
              {line}
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** Reads the text out of what is chosen, such as a photographed price list. */
export function ReadTextPanel() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const chosen = useSelectedElements()
  const [found, setFound] = useState<ReadText>()
  // All messages about reading share one toast id, whatever the outcome.
  const tell = (kind: 'done' | 'info' | 'error', title: string) => showToast({ id: 'read-text', kind, title })
  const read = useMutation({
    meta: { tellsFailure: true },
    // Takes the selection as it is when the reading starts. Later changes to it don't affect the
    // run, as the ids are held in local constants.
    mutationFn: async () => {
      const { pageId, selectedIds } = design.state.get()
      // Comes before takeCopy, which reads the elements from the store.
      design.commitInteraction()
      // Both modules are needed in any case, so they are fetched side by side. ReadText is
      // imported above as a type alone, which leaves nothing to load with the panel.
      const [{ pictureToRead }, { extractElementText }] = await loadWithRetry(() =>
        Promise.all([
          import('~/modules/canvas/reading/pictureToRead'),
          import('~/modules/canvas/reading/extractElementText'),
        ]),
      )
      const picture = await pictureToRead(takeCopy(design.store, pageId, selectedIds))
      // The reader for printed text is handed over as a function, so its module is fetched only if
      // extractElementText calls it.
      return extractElementText(picture, async (drawn) => {
        const { readPrintedText } = await loadWithRetry(() => import('~/modules/canvas/reading/readPrintedText'))
        return readPrintedText(drawn)
      })
    },
    onSuccess: (next) => {
      // Replaces the earlier result only on success. During a new run, and after one that fails,
      // the lines read before stay usable.
      setFound(next)
      if (next.text) tell('done', t('canvas.ocr.textExtracted', 'Text extracted'))
      else tell('info', t('canvas.ocr.noTextDetectedShort', 'No text detected'))
    },
    onError: (error) => {
      console.error('OCR error:', error)
      // A true answer means the failure has already been told, and the general message is left out
      // so that it isn't reported twice.
      if (!notifyGatewayError(error)) tell('error', t('canvas.ocr.ocrFailed', 'OCR failed'))
    },
  })
  // Stands for the whole selection: undefined means nothing is selected. The heading shows the
  // layer name for one element and the number for more, so three give "3 elements".
  const [first] = chosen
  const start = () => {
    // The button stays enabled without a selection, and a press then explains what is needed
    // instead of starting a run.
    if (!first) return tell('error', t('canvas.ocr.selectElementToOcr', 'Select element to OCR'))
    return read.mutate()
  }
  return (
    <DesignAdapter>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        <p className="truncate pb-3 text-sm text-muted-foreground">
          {first && chosen.length === 1
            ? layerName(first)
            : first
              ? t('details.chosen', '{{count}} elements', { count: chosen.length })
              : t('canvas.ocr.hint', 'Select an image on the page first')}
        </p>
        <Button variant="primary" icon={ScanText} loading={read.isPending} onClick={start}>
          {t('canvas.ocr.read', 'Read text')}
        </Button>
        {found?.text === '' && !read.isPending && (
          <p className="pt-4 text-sm text-muted-foreground">
            {t('canvas.ocr.none', 'There is no text in it that could be read')}
          </p>
        )}
        {found?.text && <ReadLines found={found} />}
      </div>
    </DesignAdapter>
  )
}
