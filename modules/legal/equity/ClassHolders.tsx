import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { holderList } from './equity'
import { classHoldersQuery } from './equityData'
import { useShareFormat } from './useEquity'

/** Who holds most of a share class. */
export function ClassHolders({ classId }: { classId: string }) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const holders = useQuery(classHoldersQuery(classId)).data
  if (!holders?.length) return null
  return (
    <section aria-labelledby="class-holders">
      <h2 id="class-holders" className="heading text-lg">
        {t('class.largest', 'Largest holders')}
      </h2>
      <ul className="divide-y text-sm">
        {holders.map(({ id, stakeholder_id, shareholder_name, shares_owned }) => (
          <li key={id} className="flex gap-3 py-2.5">
            <Link
              to={`${holderList.href}/${stakeholder_id}`}
              className="touch-target relative flex-1 font-medium hover:underline"
            >
              {shareholder_name}
            </Link>
            <span className="tnum">{count(shares_owned)}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
