import { TriangleAlert } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { showField } from '~/modules/brand/services/templateFields/TemplateFieldsForm'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LeftField } from './leftFields'

/** What a customer may have overlooked, each a way to its field. */
export function LeftFields({ left }: { left: LeftField[] }) {
  const { t } = useTranslation('storefront')
  const list = useRef<HTMLElement>(null)
  useEffect(() => {
    list.current?.scrollIntoView({ block: 'nearest' })
  }, [])
  const noteOf = ({ field, kind }: LeftField) => {
    if (kind === 'picture') return t('print.noPicture', 'No image yet')
    if (kind === 'room') return t('print.noRoom', 'Too long for its place')
    return field.defaultValue
      ? t('print.sample', 'Still says “{{words}}”', { words: String(field.defaultValue).slice(0, 60) })
      : t('print.empty', 'Nothing yet')
  }
  return (
    <section ref={list} role="alert" className="grid gap-2 rounded-md bg-amber-soft p-3 text-sm text-amber-text">
      <h2 className="flex items-center gap-2 font-medium">
        <TriangleAlert size={16} aria-hidden className="shrink-0" />
        {t('print.look', 'Is this how you want it?')}
      </h2>
      <ul>
        {left.map((one) => (
          <li key={one.field.key}>
            <button
              type="button"
              onClick={() => showField(one.field.key)}
              className="flex min-h-8 w-full flex-wrap items-baseline gap-x-2 rounded-sm py-1 text-start"
            >
              <span className="font-medium underline">{one.field.label}</span>
              <span className="min-w-0 break-words">{noteOf(one)}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
