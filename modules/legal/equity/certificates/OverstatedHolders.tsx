import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { holderList } from '~/modules/legal/equity/equity'
import { overstatedQuery } from '~/modules/legal/equity/equityData'
import { TextLink } from '~/shared/ui/TextLink'

/** Names those whose certificates say more than they hold, for whoever keeps the register. */
export function OverstatedHolders({ entityId }: { entityId: string }) {
  const { t } = useTranslation('equity')
  const holders = useQuery(overstatedQuery(entityId)).data ?? []
  if (holders.length === 0) return null
  return (
    <div role="note" className="rounded-md bg-amber-soft px-3 py-2 text-sm">
      <p className="text-amber-text">
        {t('certificate.overstatedList', 'Certificates say more than these people hold')}
      </p>
      <ul className="flex flex-wrap gap-x-4">
        {holders.map(({ id, name }) => (
          <li key={id}>
            <TextLink to={`${holderList.href}/${id}`}>{name}</TextLink>
          </li>
        ))}
      </ul>
    </div>
  )
}
