import { Check, Clock, Minus, X } from 'lucide-react'
import { formLabels, openForms } from '~/modules/canvas/export/exportForms'
import { useCanvasEditor, useCurrentPage } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { hasRules } from '~/shared/drawing/permissions/designPermissions'
import { readExportSettings } from '~/shared/drawing/permissions/exportSettings'
import { useObservable } from '~/shared/editor/observable'

type Answer = 'yes' | 'no' | 'some' | 'asks'

const marks = {
  yes: { Icon: Check, look: 'text-green-text' },
  no: { Icon: X, look: 'text-red-text' },
  some: { Icon: Minus, look: 'text-muted-foreground' },
  asks: { Icon: Clock, look: 'text-amber-text' },
}

function Line({ answer, title, words }: { answer: Answer; title: string; words: string }) {
  const { Icon, look } = marks[answer]
  return (
    <div className="flex gap-2 py-1 text-sm">
      <Icon size={16} className={`mt-0.5 shrink-0 ${look}`} aria-hidden />
      <dt className="w-16 shrink-0 text-muted-foreground">{title}</dt>
      <dd className="min-w-0 flex-1">{words}</dd>
    </div>
  )
}

const answerOf = (allowed: number, all: number): Answer => (allowed === all ? 'yes' : allowed > 0 ? 'some' : 'no')

/** What people may put on a page, and what they may do with pages. */
function useAllowed() {
  const { t, i18n } = useTranslation('editor')
  const { designPermissions: may } = useCanvasEditor()
  const list = (words: string[]) => new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format(words)
  const summary = (all: [boolean, string][]) => {
    const allowed = all.flatMap(([isAllowed, words]) => (isAllowed ? words : []))
    const nothing = t('details.nothing', 'Nothing')
    const everything = t('details.everything', 'Everything')
    const words = allowed.length === all.length ? everything : allowed.length > 0 ? list(allowed) : nothing
    return { answer: answerOf(allowed.length, all.length), words }
  }
  return {
    list,
    adding: summary([
      [may.canAddText, t('details.texts', 'texts')],
      [may.canAddImage, t('details.pictures', 'images')],
      [may.canAddLogo, t('details.logos', 'logos')],
      [may.canAddVideo, t('details.videos', 'videos')],
      [may.canAddShape, t('details.shapes', 'shapes')],
      [may.canAddQrCode, t('details.codes', 'QR codes')],
      [may.canAddTable, t('details.tables', 'tables')],
      [may.canAddChart, t('details.charts', 'charts')],
    ]),
    pages: summary([
      [may.canAddPage, t('details.addPages', 'add')],
      [may.canDeletePage, t('details.deletePages', 'delete')],
      [may.canReorderPages, t('details.reorderPages', 'reorder')],
      [may.canChangeCanvasSize, t('details.resizePages', 'resize')],
    ]),
  }
}

/** What the template of the design allows, in plain words. */
export function PermissionsOverview() {
  const { t } = useTranslation('editor')
  const { design, designPermissions: may } = useCanvasEditor()
  const metadata = useObservable(design.metadata)
  const page = useCurrentPage()
  const { adding, pages, list } = useAllowed()
  if (!hasRules(metadata)) {
    return (
      <p className="text-sm text-muted-foreground">{t('details.noRules', 'No template limits what you do here.')}</p>
    )
  }
  const elements = page?.elements ?? []
  const movable = elements.filter((element) => may.canOnElement(element, 'move')).length
  const moving = answerOf(movable, elements.length)
  const handOut = (isAllowed: boolean, asks: boolean): { answer: Answer; words: string } => {
    if (!isAllowed) return { answer: 'no', words: t('details.no', 'Not allowed') }
    return asks
      ? { answer: 'asks', words: t('details.asks', 'After somebody has approved it') }
      : { answer: 'yes', words: t('details.yes', 'Allowed') }
  }
  const exporting = handOut(may.canExport, may.exportRequiresApproval)
  const formats = list(openForms(readExportSettings(metadata).formats).map((form) => formLabels[form]))
  const exportWords = may.canExport
    ? t('details.formats', '{{answer}}, as {{formats}}', { answer: exporting.words, formats })
    : exporting.words
  const movingWords = {
    yes: t('details.everything', 'Everything'),
    some: t('details.someMove', '{{count}} of {{total}} elements on this page', {
      count: movable,
      total: elements.length,
    }),
    no: t('details.nothing', 'Nothing'),
    asks: '',
  }[moving]
  return (
    <dl>
      <Line title={t('details.add', 'Add')} {...adding} />
      <Line title={t('details.move', 'Move')} answer={moving} words={movingWords} />
      <Line title={t('details.pages', 'Pages')} {...pages} />
      <Line title={t('details.export', 'Export')} answer={exporting.answer} words={exportWords} />
      <Line title={t('details.share', 'Share')} {...handOut(may.canShare, may.shareRequiresApproval)} />
      <Line title={t('details.print', 'Print')} {...handOut(may.canPrint, may.printRequiresApproval)} />
    </dl>
  )
}
