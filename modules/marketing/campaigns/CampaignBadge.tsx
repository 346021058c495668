import { StateBadge } from '~/shared/records/states'
import { campaignStatus, campaignStatuses } from './campaigns'

export const CampaignBadge = ({ status }: { status: string }) => (
  <StateBadge states={campaignStatuses} state={campaignStatus(status)} stored={status} />
)
