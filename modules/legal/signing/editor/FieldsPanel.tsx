import { quoted } from '~/packages/core/languages/quoted'
import { Layers, Pilcrow, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fieldTypes, type EnvelopeField, type FieldType } from '~/packages/core/signing/envelopeFields'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { toneClasses } from '~/shared/ui/tones'
import { draggedField } from './draggedField'
import { useEnvelopeEditor } from './envelopeEditor'
import { boxOnPage, fieldKinds, signerTone } from './fieldKinds'

/** The page that stands highest on the stage. */
function pageInView(): number {
  const pages = [...document.querySelectorAll<HTMLElement>('[data-page]')]
  const seen = pages.find((page) => page.getBoundingClientRect().bottom > window.innerHeight / 3)
  return Number(seen?.dataset.page ?? 0)
}

/** The kinds of fields, to be dragged onto the document or put there by a click, and those that stand on it. */
export function FieldsPanel() {
  const { t } = useTranslation('esignature')
  const editor = useEnvelopeEditor()
  const { signers, fields } = useObservable(editor.content)
  const kind = useObservable(editor.placing)
  const owner = useObservable(editor.signerId)
  const asked = signers.filter(({ recipientType }) => recipientType !== 'cc')

  /** Without a pointer there is no place to click at: the field comes onto the page in view. */
  const choose = (type: FieldType, isByKeys: boolean) => {
    if (!isByKeys) return editor.placing.set(kind === type ? undefined : type)
    if (editor.format === 'html') {
      return editor.addField({ type, placementMode: 'inline' }, (id) => {
        return `${editor.content.get().html ?? ''}<p><span data-field="${id}"></span></p>`
      })
    }
    const [width, height] = fieldKinds[type].size
    const box = { page: pageInView(), x: 0.4, y: 0.45, width: width / 612, height: height / 792 }
    return editor.addField({ type, placementMode: 'overlay', ...boxOnPage(box) })
  }
  if (asked.length === 0) {
    return (
      <p className="px-4 text-sm text-muted-foreground">
        {t('signersFirst', 'Add the people who sign first. Then each gets fields of their own.')}
      </p>
    )
  }
  return (
    <div className="min-h-0 overflow-y-auto px-4 pb-4">
      {editor.hasRecipients && (
        <Select
          label={t('fieldsFor', 'Fields for')}
          value={owner}
          onChange={(id) => editor.signerId.set(id)}
          options={asked.map(({ id, name }) => ({ value: id, label: name, tone: signerTone(signers, id) }))}
        />
      )}
      <div className="mt-3 grid grid-cols-2 gap-2">
        {fieldTypes.map((type) => {
          const { icon: Icon, label } = fieldKinds[type]
          return (
            <button
              key={type}
              type="button"
              draggable
              aria-pressed={kind === type}
              onDragStart={(event) => event.dataTransfer.setData(draggedField, type)}
              onClick={(event) => choose(type, event.detail === 0)}
              className={classes(
                'flex h-10 items-center gap-2 rounded-md border px-2.5 text-sm',
                kind === type ? 'border-primary bg-primary-soft text-primary-text' : 'bg-card hover:bg-hover',
              )}
            >
              <Icon size={16} className="shrink-0" aria-hidden />
              <span className="truncate">{t(label.key, label.english)}</span>
            </button>
          )
        })}
      </div>
      <p className="mt-2 text-xs text-muted-foreground">
        {kind
          ? t('clickWhere', 'Click where the field should go')
          : t('dragOrClick', 'Drag one onto the document, or click it and then the place')}
      </p>
      {fields.length > 0 && (
        <>
          <h3 className="mt-5 mb-1 text-sm font-semibold">{t('placed', 'On the document')}</h3>
          <ul className="-mx-2">
            {fields.map((field) => (
              <FieldRow key={field.id} field={field} />
            ))}
          </ul>
        </>
      )}
    </div>
  )
}

function FieldRow({ field }: { field: EnvelopeField }) {
  const { t } = useTranslation('esignature')
  const { content, selected, removeField, hasRecipients } = useEnvelopeEditor()
  const { signers } = useObservable(content)
  const isSelected = useObservable(selected) === field.id
  const { label } = fieldKinds[field.type]
  /** It lies on the page, or moves with the text. */
  const Placement = field.placementMode === 'inline' ? Pilcrow : Layers
  const name = signers.find(({ id }) => id === field.signerId)?.name ?? t('unknown', 'Unknown')
  const title = field.label || t(label.key, label.english)
  const choose = () => {
    selected.set(field.id)
    document.querySelector(`[data-field="${field.id}"]`)?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  }
  return (
    <li
      className={classes(
        'group/field [--touch-height:2rem] flex items-center rounded-md',
        isSelected ? 'bg-pressed' : 'hover:bg-hover',
      )}
    >
      <button
        type="button"
        aria-label={t('fieldOf', '{{field}} for {{name}}', { field: title, name })}
        onClick={choose}
        className="flex min-w-0 flex-1 items-center gap-2.5 px-2 py-1.5 text-start"
      >
        <span
          className={classes('size-2 shrink-0 rounded-full', toneClasses[signerTone(signers, field.signerId)].solid)}
        />
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5 text-sm">
            {title}
            <Placement size={12} className="text-subtle-foreground" aria-hidden />
          </span>
          <span className="block truncate text-xs text-muted-foreground">
            {hasRecipients && name}
            {field.anchorText && ` ${quoted(`${field.anchorText.slice(0, 15)}…`)}`}
          </span>
        </span>
      </button>
      <span className="opacity-0 group-focus-within/field:opacity-100 group-hover/field:opacity-100 pointer-coarse:opacity-100">
        <IconButton
          size="sm"
          icon={Trash2}
          label={t('removeField', 'Remove field')}
          onClick={() => removeField(field.id)}
        />
      </span>
    </li>
  )
}
