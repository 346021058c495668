/*
 * Lets the user choose the page, the form and the destination of a file, reads it accordingly and
 * hands the result to the parent. A run goes from begin() through readLayers or readPicture to
 * onLayers or onPicture, and closes the dialog once that has finished. The state share separates
 * filling in from working, and an abort controller ties the reading to the life of the dialog. A
 * failure brings the form back with the choices kept, so another try is possible.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import type { PdfDocument } from '~/modules/exchange/services/importing/readPdf'
import { withoutEnding } from '~/modules/photos/pixels/readPicture'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { Progress } from '~/shared/ui/Progress'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { type ImportedLayers, TooManyLayers } from './importedLayers'
import { importFailure, type LayeredFile } from './openLayered'

/**
 * Passed on to the callbacks as it is; the dialog itself does nothing different for either.
 */
export type ImportTarget = 'here' | 'new'
type Form = 'layers' | 'picture'

type Props = {
  file: LayeredFile
  workspaceId: string
  /** A photo is open that it can come into. */
  hasPhoto: boolean
  /**
   * A returned promise is awaited, so the dialog stays busy until the layers are in place, and a
   * rejection is shown as a problem.
   */
  onLayers: (name: string, imported: ImportedLayers, target: ImportTarget) => Promise<void> | void
  onPicture: (picture: File, target: ImportTarget) => Promise<void> | void
  onClose: () => void
}

const side = 'h-36 w-28'

/**
 * Weak, so that this map does not keep a document in memory once nothing else holds it.
 */
const keys = new WeakMap<PdfDocument, string>()
/** An open file has no name of its own. */
function pdfKey(pdf: PdfDocument): string {
  // The same document must get the same key on each render, or every render would begin a new
  // query.
  const key = keys.get(pdf) ?? crypto.randomUUID()
  keys.set(pdf, key)
  return key
}

function PagePicture({ pdf, number }: { pdf: PdfDocument; number: number }) {
  const picture = useRef<HTMLCanvasElement>(null)
  // A page of an open document does not change, so its picture is never stale; with gcTime 0 it is
  // dropped as soon as no component uses it.
  const { data } = useQuery({
    queryKey: ['pdf-page-picture', pdfKey(pdf), number],
    queryFn: () => pdf.readPage(number, 'preview'),
    gcTime: 0,
    staleTime: 'static',
    structuralSharing: false,
  })
  useEffect(() => {
    if (!data) return
    void createImageBitmap(data.picture).then((bitmap) => {
      // The bitmap arrives later, when the canvas may already be gone.
      const { current: canvas } = picture
      if (canvas) {
        // Setting the size clears a canvas, so this has to come before drawing.
        Object.assign(canvas, { width: bitmap.width, height: bitmap.height })
        canvas.getContext('2d')?.drawImage(bitmap, 0, 0)
      }
      // Frees the bitmap's memory, whether it was drawn or not.
      bitmap.close()
    })
  }, [data])
  return <canvas ref={picture} className={classes('max-h-full max-w-full', data && 'bg-white shadow-sm')} />
}

/**
 * Pages count from 1. Each picture is given to WhenSeen as a function, so it is created when that
 * calls it.
 */
function PageChoice({ pdf, page, onPage }: { pdf: PdfDocument; page: number; onPage: (page: number) => void }) {
  const { t } = useTranslation('photos')
  return (
    <fieldset>
      <legend className="pb-2 text-sm font-medium">{t('import.page', 'Page')}</legend>
      <div className="-mx-1 flex max-h-84 flex-wrap gap-3 overflow-y-auto p-1">
        {Array.from({ length: pdf.pageCount }, (_, at) => at + 1).map((number) => (
          <button
            key={number}
            type="button"
            aria-pressed={page === number}
            aria-label={t('import.pageNumber', 'Page {{number}}', { number })}
            onClick={() => onPage(number)}
            className={classes(
              'grid justify-items-center gap-1 rounded-md border p-2 text-xs',
              page === number ? 'border-primary bg-primary-soft text-primary-text' : 'bg-card hover:bg-hover',
            )}
          >
            <WhenSeen className={classes(side, 'flex items-center justify-center')}>
              {() => <PagePicture pdf={pdf} number={number} />}
            </WhenSeen>
            <span className="tnum">{number}</span>
          </button>
        ))}
      </div>
    </fieldset>
  )
}

/** Asks how a file of another program comes into a photo, and shows how far that is. */
export function LayerImportDialog({ file, workspaceId, hasPhoto, onLayers, onPicture, onClose }: Props) {
  const { t } = useTranslation('photos')
  const { name, size, pdf, refusal } = file
  const [page, setPage] = useState(1)
  const [isTooMuch, setTooMuch] = useState(false)
  // A file with a refusal cannot come in as layers, so the other form is chosen from the start.
  const [form, setForm] = useState<Form>(refusal ? 'picture' : 'layers')
  // Without an open photo the question is not shown, and this first value stands.
  const [target, setTarget] = useState<ImportTarget>(hasPhoto ? 'here' : 'new')
  // Undefined while nothing runs, 0 while no progress is known, then a fraction: 0.25 is shown as
  // 25%.
  const [share, setShare] = useState<number>()
  const [problem, setProblem] = useState<string>()
  const work = useRef<AbortController>(undefined)
  // Leaving the dialog stops a running import first, then closes the document it reads from.
  useEffect(
    () => () => {
      work.current?.abort()
      pdf?.close()
    },
    [pdf],
  )

  const begin = async () => {
    // Each try has its own controller, as one that is aborted stays so.
    const own = new AbortController()
    const { signal } = own
    work.current = own
    setProblem(undefined)
    setShare(0)
    try {
      if (form === 'layers') {
        // Progress that is reported after an abort is ignored.
        const onProgress = (next: number) => !signal.aborted && setShare(next)
        const imported = await file.readLayers({ workspaceId, signal, onProgress }, page)
        // Reading may finish in spite of an abort; without this check the layers would still be
        // handed over after the dialog has gone.
        signal.throwIfAborted()
        await onLayers(withoutEnding(name), imported, target)
      } else {
        const picture = await file.readPicture(signal, page)
        signal.throwIfAborted()
        // The full name is kept, while the type is that of the picture that was read, not of the
        // chosen file.
        await onPicture(new File([picture], name, { type: picture.type }), target)
      }
      onClose()
    } catch (error) {
      // An abort comes from leaving, so there is nobody to tell.
      if (signal.aborted) return
      // Brings the form back.
      setShare(undefined)
      if (error instanceof TooManyLayers) {
        // The layers option is then disabled with this reason, and the picture is chosen, ready
        // for the next press of Import.
        setTooMuch(true)
        setForm('picture')
      } else setProblem(importFailure(error))
    }
  }
  // This is both the note under the layers option and what disables it; too many layers goes
  // before the file's own refusal.
  const why = isTooMuch ? t('import.tooMany', 'It has more than {{count}} layers', { count: 2000 }) : refusal
  // Compared with undefined, since 0 already means that work has begun.
  const isBusy = share !== undefined
  return (
    <Dialog
      title={t('import.title', 'Import {{name}}', { name })}
      text={size && `${size.width} × ${size.height} px`}
      onClose={onClose}
      action={{ label: t('import.action', 'Import'), onClick: () => void begin(), loading: isBusy }}
    >
      {isBusy && (
        <div className="grid gap-3 py-6" aria-live="polite">
          <p className="tnum flex justify-between text-sm">
            {form === 'layers' ? t('import.reading', 'Reading the layers') : t('import.drawing', 'Reading the image')}
            {share > 0 && <span>{Math.round(share * 100)}%</span>}
          </p>
          <Progress label={t('import.reading', 'Reading the layers')} value={share > 0 ? share : undefined} />
        </div>
      )}
      {/* It stays as it was filled in, for another try, and so that leaving asks no question. */}
      <div className={classes('grid gap-5', isBusy && 'hidden')}>
        {pdf && pdf.pageCount > 1 && <PageChoice pdf={pdf} page={page} onPage={setPage} />}
        <RadioGroup
          label={t('import.form', 'Open it')}
          value={form}
          onChange={setForm}
          options={[
            {
              value: 'layers',
              label: t('import.asLayers', 'As layers'),
              note: why ?? t('import.asLayersNote', 'Groups, texts and shapes can be changed'),
              disabled: why !== undefined,
            },
            {
              value: 'picture',
              label: t('import.asPicture', 'As one image'),
              note: t('import.asPictureNote', 'Ready in a moment'),
            },
          ]}
        />
        {hasPhoto && (
          <RadioGroup
            label={t('import.target', 'Where')}
            value={target}
            onChange={setTarget}
            options={[
              { value: 'here', label: t('import.here', 'Into this photo') },
              { value: 'new', label: t('import.new', 'As a new photo') },
            ]}
          />
        )}
        {problem && (
          <p role="alert" className="text-sm text-destructive">
            {problem}
          </p>
        )}
      </div>
    </Dialog>
  )
}
