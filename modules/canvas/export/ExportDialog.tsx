/*
 * Lets a person choose format, size, background and pages, then exports or prints the open design.
 * The wish is merged at each render from what was kept, what was chosen here and what the template
 * fixes, and the format is then narrowed to those allowed. Both buttons go through `begin` and
 * `handOut` to one mutation, which reads the design afresh from its store and reports each page as
 * it is drawn. Success closes the dialog; a failure leaves it open with its choices. Closing it by
 * hand aborts the running work through the shared signal.
 */
import { useMutation } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import { useMemo, useState } from 'react'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { trackStudioEvent } from '~/modules/create/services/projects/trackStudioEvent'
import { whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useHandOut } from '~/modules/canvas/editor/HandingOut'
import type { ExportWish } from '~/modules/canvas/editor/useExport'
import { type DesignForm, drawnScale } from '~/modules/exchange/services/designs/exportDesign'
import { fontsOf } from '~/shared/drawing/page/drawPagePicture'
import { framedPage, withoutTitles } from '~/shared/drawing/page/framedPage'
import { isBlankPage } from '~/shared/drawing/page/isBlankPage'
import { useObservable } from '~/shared/editor/observable'
import { scriptFamily } from '~/packages/core/documents/scriptFamily'
import { emojiFamily } from '~/shared/fonts/emojiFamily'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { ChosenPages } from './ChosenPages'
import { exportOpened, printOpened } from './exportOpened'
import { formLabels } from './exportForms'
import { UnfinishedPlaces } from './UnfinishedPlaces'

type Props = {
  name: string
  /** What the template lets the person take away. */
  forms: DesignForm[]
  canPrint: boolean
  /**
   * Asked separately for each act, so a design may need approval for its file and yet be printed
   * at once, or the other way round.
   */
  needsApproval: { download: boolean; print: boolean }
  first: Partial<ExportWish>
  /** What the template has decided. */
  fixed: Partial<ExportWish>
  onClose: () => void
}

/**
 * Family names that stand for no particular font to install. They are kept out of the hint on
 * fonts that a PPTX needs.
 */
const generic = new Set(['serif', 'sans-serif', 'monospace', 'cursive', 'system-ui', emojiFamily, scriptFamily])
const isTypeface = (family: string) => family !== '' && !generic.has(family)

/**
 * Used until something has been kept, and it gives `last` a value for each field, since `here` and
 * `fixed` may be partial.
 */
const usual: ExportWish = { form: 'pdf', scale: 2, isClear: false }

/** How a design leaves as a file or on paper. It begins with what suits this design, else with what was chosen last. */
export function ExportDialog({ name, forms, canPrint, needsApproval, first, fixed, onClose }: Props) {
  const { t, i18n } = useTranslation('projects')
  const { design, designId, isOpenCanvas } = useCanvasEditor()
  const handOut = useHandOut()
  const pages = useObservable(design.store.pages)
  const [kept, setKept] = usePersistedState('design-export', usual)
  const [here, setHere] = useState(first)
  // Later spreads win: a kept scale of 3 gives way to a first scale of 2, and both give way to a
  // fixed 1.
  const last: ExportWish = { ...kept, ...here, ...fixed }
  // Writes the choice twice: `here` makes it win over `first` in this dialog, `kept` brings it
  // back next time. What the design merely suggested is not kept.
  const choose = (next: Partial<ExportWish>) => {
    setHere({ ...here, ...next })
    setKept({ ...kept, ...next })
  }
  // A kept format that this template forbids falls back to the first allowed one. With none
  // allowed it is `pdf`, but the export button is then disabled and only printing may remain.
  const form = forms.includes(last.form) ? last.form : (forms[0] ?? 'pdf')
  // Blank pages begin unticked. The initialiser runs once, so later edits do not undo what the
  // person ticked.
  const [left, setLeft] = useState(() => new Set(pages.filter(isBlankPage).map(({ id }) => id)))
  const [reading, setReading] = useState<{ number: number; count: number }>()
  // One controller for the life of the dialog. Once aborted it stays so, which fits because
  // `close` also ends the dialog.
  const [stopping] = useState(() => new AbortController())
  const isPicture = form === 'png' || form === 'jpg'
  // A single page goes along even when it is blank, since the picker is hidden for one page and
  // nobody could tick it.
  const leaving = useMemo(() => pages.filter(({ id }) => !left.has(id) || pages.length === 1), [pages, left])
  // Positions in the whole design, not among the chosen: with the first of three pages left behind
  // this is [1, 2]. An empty list disables both buttons.
  const wanted = leaving.map((page) => pages.indexOf(page))
  // The first leaving page stands for all in the size shown; where pages differ in size, the
  // others come out with other pixels.
  const chosen = leaving[0] && framedPage(leaving[0])
  const scaleOf = (wish: number) => (chosen ? drawnScale(chosen, wish) : wish)
  // Beyond what can be drawn all sizes are one.
  const scales = [1, 2, 3].filter((scale) => scale === 1 || scaleOf(scale) > scaleOf(scale - 1))
  // Only marks the button: where 1 and 2 are offered, a kept 3 shows as 2. `findLast` relies on
  // the ascending order. The export itself receives `last.scale`.
  const scale = scales.findLast((one) => one <= last.scale) ?? 1
  // A width of 1080 drawn at scale 2 gives 2160, written with the separators of the language.
  const pixels = (length: number) => Math.round(length * scaleOf(last.scale)).toLocaleString(i18n.language)
  const size =
    chosen &&
    t('export.pixels', '{{width}} × {{height}} pixels', { width: pixels(chosen.width), height: pixels(chosen.height) })
  // Other formats yield an empty list, which hides the hint. The set names a font once however
  // many pages use it.
  const typefaces = useMemo(
    () => (form === 'pptx' ? [...new Set(leaving.flatMap((page) => [...fontsOf(page)]))].filter(isTypeface) : []),
    [form, leaving],
  )

  const { mutate, isPending, variables } = useMutation({
    mutationFn: async (act: 'download' | 'print') => {
      // Comes before the store is read below, so that pages changed by it are the ones that leave.
      design.commitInteraction()
      const exporting = {
        signal: stopping.signal,
        onPage: (number: number, count: number) => setReading({ number, count }),
      }
      const now = design.store.pages.get()
      // Maps page for page, so the positions in `wanted` still fit.
      const written = isOpenCanvas ? now.map(withoutTitles) : now
      const source = { id: designId, name, pages: written, metadata: design.metadata.get() }
      if (act === 'print') {
        await whileUnderWay(() => printOpened(source, wanted, exporting))
        // Reached only when printing did not throw. It is not awaited, so the dialog need not wait
        // for it to close.
        void trackStudioEvent(designId, 'printed')
      } else {
        await whileUnderWay(() => exportOpened(source, { ...last, form, pages: wanted }, exporting))
        logFile('exported', source, form)
      }
    },
    onSuccess: onClose,
    // Runs after success and failure alike, so no stale page count remains beside the buttons.
    onSettled: () => setReading(undefined),
    meta: { failureTitle: t('notDownloaded', 'The design could not be downloaded') },
  })
  // Also handed to `UnfinishedPlaces`, so going to an unfinished place stops an export under way.
  const close = () => {
    stopping.abort()
    onClose()
  }
  // Calls `onClose` and not `close`, because `close` would abort the signal that the export still
  // needs once `handOut` lets it begin.
  const begin = (act: 'download' | 'print') => {
    // The question for an approval takes its place.
    if (needsApproval[act]) onClose()
    handOut(act, () => mutate(act))
  }

  return (
    <Dialog
      title={t('export.title', 'Export design')}
      size="sm"
      onClose={close}
      action={{
        label: t('export.act', 'Export'),
        onClick: () => begin('download'),
        loading: isPending && variables === 'download',
        disabled: wanted.length === 0 || forms.length === 0 || isPending,
      }}
      footer={
        canPrint && (
          <Button
            icon={Printer}
            variant="ghost"
            loading={isPending && variables === 'print'}
            disabled={wanted.length === 0 || isPending}
            onClick={() => begin('print')}
          >
            {t('print', 'Print')}
          </Button>
        )
      }
    >
      <div className="grid gap-4">
        {forms.length > 0 && (
          <SegmentedRadioGroup
            label={t('export.form', 'Format')}
            options={forms.map((value) => ({ value, label: formLabels[value] }))}
            value={form}
            onChange={(value) => choose({ form: value })}
          />
        )}
        {isPicture && size && scales.length > 1 && (
          <SegmentedRadioGroup
            label={t('export.size', 'Size')}
            options={scales.map((one) => ({ value: String(one), label: `${one}×` }))}
            value={String(scale)}
            disabled={fixed.scale !== undefined}
            onChange={(value) => choose({ scale: Number(value) })}
            help={size}
          />
        )}
        {isPicture && size && scales.length === 1 && <p className="text-sm text-muted-foreground">{size}</p>}
        {typefaces.length > 0 && (
          <p className="text-sm text-muted-foreground">
            {t('export.typefaces', 'It looks like this where these fonts are installed: {{names}}', {
              names: new Intl.ListFormat(i18n.language).format(typefaces),
            })}
          </p>
        )}
        {form === 'png' && (
          <Checkbox
            label={t('export.clear', 'Transparent background')}
            value={last.isClear}
            disabled={fixed.isClear !== undefined}
            onChange={(isClear) => choose({ isClear })}
          />
        )}
        {pages.length > 1 && <ChosenPages pages={pages} left={left} onChange={setLeft} />}
        <UnfinishedPlaces pages={leaving} onLeave={close} />
        {(needsApproval.download || needsApproval.print) && (
          <p className="text-sm text-muted-foreground">
            {needsApproval.download
              ? t('export.asks', 'Somebody has to approve this design before it is exported.')
              : t('export.asksForPaper', 'Somebody has to approve this design before it is printed.')}
          </p>
        )}
        {reading && (
          <output className="text-sm text-muted-foreground">
            {t('export.page', 'Drawing page {{number}} of {{count}}', reading)}
          </output>
        )}
      </div>
    </Dialog>
  )
}
