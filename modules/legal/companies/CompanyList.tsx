import { inLine } from '~/packages/core/languages/inLine'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import type { LegalEntity } from '~/shared/companies/companies'
import { addressLine } from '~/packages/core/people/addressLines'
import { logoAddress } from '~/shared/companies/companies'
import { Avatar } from '~/shared/ui/Avatar'
import { Tag } from '~/shared/ui/Tag'

export function CompanyList({ companies }: { companies: LegalEntity[] }) {
  const { t, i18n } = useTranslation('legal')
  return (
    <ul className="divide-y rounded-lg border bg-card">
      {companies.map((company) => (
        <li key={company.id}>
          <Link
            to={`/ops/entity/${company.id}`}
            className="ring-inset-focus flex items-center gap-3 px-4 py-3 hover:bg-hover"
          >
            <Avatar name={company.entity_name} url={logoAddress(company.logo_url)} size={36} shape="square" />
            <span className="min-w-0 flex-1">
              <span className="flex items-center gap-2">
                <span className="truncate font-medium">{inLine(company.legal_name ?? company.entity_name)}</span>
                {company.is_primary && <Tag>{t('primary', 'Primary')}</Tag>}
              </span>
              <span className="block truncate text-sm text-muted-foreground">
                {inLine(addressLine(company.address, i18n.language))}
              </span>
            </span>
            <span className="text-sm text-muted-foreground">{company.currency}</span>
          </Link>
        </li>
      ))}
    </ul>
  )
}
