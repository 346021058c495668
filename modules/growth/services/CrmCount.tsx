import { CountBadge } from '~/shared/ui/CountBadge'
import { useCrmCounts, type CrmCounts } from './useCrmCounts'

function CrmCount({ of }: { of: keyof CrmCounts }) {
  const counts = useCrmCounts()
  return counts && <CountBadge count={counts[of]} />
}

export const ContactCount = () => <CrmCount of="contacts" />
export const CompanyCount = () => <CrmCount of="companies" />
export const DealCount = () => <CrmCount of="deals" />
