import { useQuery } from '@tanstack/react-query'
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { classTotalsQuery } from '~/modules/legal/equity/equityData'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import type { ClassDraft } from './checkedImport'

type Props = {
  entityId: string
  classes: ClassDraft[]
  disabled: boolean
  /** An empty id makes a class of its own. */
  onChange: (key: string, id: string) => void
}

const ownClass = 'new'

/** What comes to each class. One that is called otherwise there can mean one of ours. */
export function ImportedClasses({ entityId, classes, disabled, onChange }: Props) {
  const { t } = useTranslation('equity')
  const id = useId()
  const { count } = useShareFormat()
  const known = useQuery(classTotalsQuery(entityId)).data ?? []
  if (classes.length === 0) return null
  const head = 'px-2 py-2 text-xs font-medium text-muted-foreground'
  return (
    <section aria-labelledby={id} className="max-w-form overflow-x-auto">
      <h2 id={id} className="mb-2 text-sm font-semibold">
        {t('move.classes', 'By share class')}
      </h2>
      <table aria-labelledby={id} className="w-full text-sm">
        <thead>
          <tr className="border-y">
            <th className={`${head} ps-0 text-start`}>{t('move.inFiles', 'In the files')}</th>
            <th className={`${head} text-start`}>{t('move.here', 'Here')}</th>
            <th className={`${head} text-end`}>{t('shares', 'Shares')}</th>
            <th className={`${head} pe-0 text-end`}>{t('tab.grants', 'Grants')}</th>
          </tr>
        </thead>
        <tbody>
          {classes.map((one) => (
            <tr key={one.key} className="border-b">
              <td className="py-1.5 pe-2 font-medium">{one.name}</td>
              <td className="w-56 px-2 py-1.5">
                <Select
                  size="sm"
                  hideLabel
                  disabled={disabled}
                  label={t('move.classHere', 'What {{name}} is here', { name: one.name })}
                  options={[
                    ...(known.some(({ class_name }) => class_name.trim().toLowerCase() === one.key)
                      ? []
                      : [{ value: ownClass, label: t('move.newClass', 'A new class') }]),
                    ...known.map(({ id: value, class_name }) => ({ value, label: class_name })),
                  ]}
                  value={one.isNew ? ownClass : one.id}
                  onChange={(next) => onChange(one.key, next === ownClass ? '' : next)}
                />
              </td>
              <td className="tnum px-2 py-1.5 text-end">{count(one.shares)}</td>
              <td className="tnum py-1.5 ps-2 text-end">{count(one.options)}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}
