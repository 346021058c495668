import { useQuery } from '@tanstack/react-query'
import { TextLink } from '~/shared/ui/TextLink'
import type { Employee } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

const equipmentQuery = (employeeId: string) =>
  backendQuery(['fixed_assets', 'held by', employeeId], () =>
    backendClient.rpc('equipment_of', { p_employee_id: employeeId }),
  )

/** What somebody holds of the company's things, and on leaving what is to come back. */
export function Equipment({ employee }: { employee: Employee }) {
  const { t } = useTranslation('staff')
  const opensAssets = useModuleAccess().canAccess('finance', 'view')
  const { data: held } = useQuery(equipmentQuery(employee.id))
  if (!held || (held.length === 0 && !employee.assets_enabled)) return null
  return (
    <section aria-labelledby="equipment" className="mt-4 grid gap-2 border-t pt-4 text-sm">
      <h2 id="equipment" className="font-semibold">
        {employee.end_date && held.length > 0
          ? t('equipment.toComeBack', 'Equipment to return')
          : t('equipment.title', 'Equipment')}
      </h2>
      {held.length === 0 && (
        <p className="text-muted-foreground">{t('equipment.none', 'No equipment has been handed out yet')}</p>
      )}
      <ul className="grid gap-1.5 empty:hidden pointer-coarse:gap-5">
        {held.map(({ id, name, code, serial_number }) => (
          <li key={id}>
            {opensAssets ? <TextLink to={`/ops/assets/${id}`}>{name}</TextLink> : name}{' '}
            <span className="text-muted-foreground">{[code, serial_number].filter(Boolean).join(' · ')}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
