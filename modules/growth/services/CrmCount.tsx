import { CountBadge } from '~/shared/ui/CountBadge'
import { useCrmCounts, type CrmCounts } from './useCrmCounts'

function CrmCount({ of }: { of: keyof CrmCounts }) {
  const { [of]: count, isLoading } = useCrmCounts()
  return !isLoading && <CountBadge count={count} />
}

export const ContactCount = () => <CrmCount of="contacts" />
export const CompanyCount = () => <CrmCount of="companies" />
export const DealCount = () => <CrmCount of="deals" />
