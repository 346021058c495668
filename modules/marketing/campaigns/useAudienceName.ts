/*
 * Puts the audience of a campaign into words: a fixed phrase for everyone or chosen people,
 * otherwise the name of its list or segment.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ListedCampaign } from './campaignsData'

type Audience = Pick<ListedCampaign, 'audience' | 'list' | 'segment'>

/** For whom a campaign is, in words. */
export function useAudienceName() {
  const { t } = useTranslation('marketing')
  return ({ audience, list, segment }: Audience): string => {
    if (audience === 'everyone') return t('audience.everyone', 'Everyone with an address')
    if (audience === 'people') return t('audience.people', 'People you choose')
    // Any value other than 'list' is read as a segment; a missing record or name gives a dash.
    return (audience === 'list' ? list?.name : segment?.name) ?? '—'
  }
}
