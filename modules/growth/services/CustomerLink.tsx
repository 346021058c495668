import { RecordLink } from '~/shared/ui/RecordLink'
import { companyAddress } from './company'

type Props = {
  company: { id: string; name: string; logo_url: string | null } | null
  contact: { full_name: string | null } | null
}

/** In a list: the company that a paper is for, or the person where there is none. */
export const CustomerLink = ({ company, contact }: Props) =>
  company ? (
    <RecordLink name={company.name} href={companyAddress(company.id)} url={company.logo_url} shape="square" />
  ) : (
    contact?.full_name
  )
