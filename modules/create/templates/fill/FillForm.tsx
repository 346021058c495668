import type { TemplateField } from '~/modules/brand/services/templateFields/templateField'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ChosenPicture } from '~/modules/brand/services/templateFields/form/PictureChoice'
import type { FillDraft } from './fillData'
import { FillField } from '~/modules/brand/services/templateFields/form/FillField'
import type { UsedFilling } from './useFilling'

type Props = {
  filling: UsedFilling
  draft: FillDraft
  /** Somebody wanted to create before all was filled in. */
  isChecked: boolean
  author?: string
  onChange: (key: string, value: string | undefined, picture?: ChosenPicture) => void
  onFocus: (field: TemplateField) => void
}

/** The open questions first, in the order of the templates; what is known already stands folded below them. */
export function FillForm({ filling, draft, isChecked, author, onChange, onFocus }: Props) {
  const { t, i18n } = useTranslation('templates')
  const { fields, known, valueOf, isNeeded, isOpen, srcOf, keptAs } = filling
  const isKnown = ({ key }: TemplateField) => known[key] !== undefined
  const [asked, filled] = [fields.filter((field) => !isKnown(field)), fields.filter(isKnown)]
  const row = (field: TemplateField) => {
    const value = valueOf(field)
    return (
      <FillField
        key={field.key}
        field={field}
        value={value}
        isOwn={draft.values[field.key] !== undefined}
        src={srcOf(field)}
        picture={draft.pictures[value]}
        isKept={keptAs(field) !== undefined}
        isNeeded={isNeeded(field)}
        isMissed={isChecked && isOpen(field)}
        author={author}
        onChange={(next, picture) => onChange(field.key, next, picture)}
        onFocus={() => onFocus(field)}
      />
    )
  }
  const names = new Intl.ListFormat(i18n.language, { type: 'unit' }).format(filled.map(({ label }) => label))
  return (
    <div className="flex flex-col gap-5">
      {fields.length === 0 && (
        <p className="text-sm text-muted-foreground">
          {t('fill.nothing', 'This template asks for nothing. What you create begins as it is.')}
        </p>
      )}
      {asked.map(row)}
      {filled.length > 0 && (
        <details
          open={asked.length === 0}
          className="group/known sticky -bottom-5 -mx-4 -mb-5 border-t bg-popover px-4 py-4 open:static sm:-mx-6 sm:px-6"
        >
          <summary className="flex cursor-default list-none items-center gap-2 rounded-sm text-sm [&::-webkit-details-marker]:hidden">
            <span aria-hidden className="text-subtle-foreground transition-transform group-open/known:fold-open">
              ›
            </span>
            <span className="font-medium whitespace-nowrap">
              {t('fill.known', 'Filled in for you ({{count}})', { count: filled.length })}
            </span>
            <span className="min-w-0 flex-1 truncate text-end text-xs text-muted-foreground">{names}</span>
          </summary>
          <div className="grid gap-5 pt-4">{filled.map(row)}</div>
        </details>
      )}
    </div>
  )
}
