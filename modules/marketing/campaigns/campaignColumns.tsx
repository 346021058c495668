/*
 * Describes how a campaign fills one row of the campaign table: its label, width, sort key and
 * cell for each column. The table hands a ListedCampaign to a cell, which either draws it directly
 * or passes it to one of the small components here. Those components exist because number formats
 * and audience names come from hooks, which a plain cell function may not call.
 */
import { MailchimpSyncBadge } from '~/modules/marketing/services/MailchimpSyncBadge'
import { text } from '~/packages/core/text'
import { Person } from '~/shared/people/Person'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Moment } from '~/shared/ui/Moment'
import { RecordLink } from '~/shared/ui/RecordLink'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { CampaignBadge } from './CampaignBadge'
import { campaignAddress, campaignTitle, shareOf } from './campaigns'
import type { ListedCampaign } from './campaignsData'
import { useAudienceName } from './useAudienceName'

/**
 * The hook returns a function, which is then called with the campaign; its answer is what the cell
 * shows.
 */
const Audience = ({ campaign }: { campaign: ListedCampaign }) => useAudienceName()(campaign)

function Share({ count, sent }: { count: number; sent: number }) {
  const { percent } = useNumber()
  // 30 opened of 120 sent gives 25. With nothing sent there is no share, and the cell stays empty.
  const share = shareOf(count, sent)
  // Compared with undefined, because a share of 0 is a real result and has to be shown.
  return share !== undefined && <span className="tnum">{percent(share)}</span>
}

function People({ campaign }: { campaign: ListedCampaign }) {
  const { number } = useNumber()
  // The comparison yields false for 0, which React leaves out; the bare count would print a 0.
  return campaign.recipient_count > 0 && <span className="tnum">{number(campaign.recipient_count)}</span>
}

/**
 * Labels are made with text() since no translation hook can run at module level. The sort key
 * names a field of the data and may differ from the id, as with people and recipient_count.
 */
export const campaignColumns: RecordColumn<ListedCampaign>[] = [
  {
    id: 'name',
    label: text('marketing:name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name, mailchimp_campaign_id, mailchimp_synced_at }) => (
      <span className="flex min-w-0 items-center gap-2 font-medium">
        <RecordLink name={campaignTitle(name)} href={campaignAddress(id)} hasMark={false} />
        <MailchimpSyncBadge mailchimpCampaignId={mailchimp_campaign_id} mailchimpSyncedAt={mailchimp_synced_at} />
      </span>
    ),
  },
  {
    id: 'status',
    label: text('marketing:statusLabel', 'Status'),
    sort: 'status',
    width: 112,
    stays: true,
    cell: ({ status }) => <CampaignBadge status={status} />,
  },
  {
    id: 'audience',
    label: text('marketing:recipients', 'Recipients'),
    width: 200,
    grow: 1,
    cell: (campaign) => <Audience campaign={campaign} />,
  },
  {
    id: 'people',
    label: text('marketing:people', 'People'),
    sort: 'recipient_count',
    width: 80,
    isEnd: true,
    cell: (campaign) => <People campaign={campaign} />,
  },
  {
    id: 'opened',
    label: text('marketing:opened', 'Opened'),
    width: 80,
    isEnd: true,
    // Measured against the mails sent so far, not against all recipients, so the share of a
    // half-sent campaign is not diluted by people still waiting.
    cell: ({ open_count, sent_count }) => <Share count={open_count} sent={sent_count} />,
  },
  {
    id: 'clicked',
    label: text('marketing:clicked', 'Clicked'),
    width: 80,
    isEnd: true,
    cell: ({ click_count, sent_count }) => <Share count={click_count} sent={sent_count} />,
  },
  {
    id: 'date',
    label: text('marketing:date', 'Date'),
    sort: 'created_at',
    width: 112,
    // The furthest step reached wins: written on the 1st, scheduled for the 5th and sent on the
    // 6th shows the 6th, a mere draft the 1st.
    cell: ({ sent_at, scheduled_at, created_at }) => <Moment value={sent_at ?? scheduled_at ?? created_at} />,
  },
  {
    id: 'author',
    label: text('marketing:author', 'Written by'),
    width: 96,
    grow: 0,
    stays: true,
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]
