import { useQuery } from '@tanstack/react-query'
import { overrideWords, writeReason, type OverrideActionName } from '~/modules/retail/services/overrides'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saleOverridesQuery } from './reportsData'

/** What was given for free or at a new price, with the reason, who asked for it and who allowed it. */
export function SaleOverrides({ saleId, money }: { saleId: string | null; money: (amount: number) => string }) {
  const { t } = useTranslation('retail')
  const { data: overrides = [] } = useQuery({ ...saleOverridesQuery(saleId), enabled: saleId !== null })
  if (overrides.length === 0) return null
  return (
    <section aria-label={t('override.allowed', 'Allowed at the counter')} className="border-t px-4 py-4 text-sm">
      <h3 className="font-semibold">{t('override.allowed', 'Allowed at the counter')}</h3>
      <ul className="divide-y">
        {overrides.map(({ id, action, amount, reason, staff_name, approved_by_name }) => {
          const { label } = overrideWords[action as OverrideActionName]
          const isOwn = staff_name === approved_by_name
          return (
            <li key={id} className="flex min-h-12 items-center gap-3 py-2">
              <span className="min-w-0 flex-1">
                {[t(label.key, label.english), writeReason(reason, t)].filter(Boolean).join(' · ')}
                <span className="block text-muted-foreground">
                  {isOwn
                    ? staff_name
                    : t('override.askedAllowed', '{{staff}}, allowed by {{approver}}', {
                        staff: staff_name,
                        approver: approved_by_name,
                      })}
                </span>
              </span>
              {amount > 0 && <span className="tnum font-medium">{money(-amount)}</span>}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
