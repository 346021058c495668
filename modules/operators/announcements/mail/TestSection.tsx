/*
 * Sends a campaign as a test to the addresses typed in. The campaign is stored first, since the
 * test call names it only by id and so needs a stored version with the latest changes. Without a
 * stored campaign nothing is sent and the typed text stays.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { TextField } from '~/shared/ui/TextField'
import { addressesIn, type PlatformCampaign } from './platformCampaigns'
import { usePlatformCampaignActions } from './usePlatformCampaigns'

type Props = { store: () => Promise<PlatformCampaign | undefined>; onTested: (campaign: PlatformCampaign) => void }

/** Sends the mail as it stands to a few addresses. */
export function TestSection({ store, onTested }: Props) {
  const { t } = useTranslation('admin')
  const [typed, setTyped] = useState('')
  const { sendCampaignTest } = usePlatformCampaignActions()
  const send = async () => {
    const campaign = await store()
    if (!campaign) return
    // The field is emptied only after success, so the addresses can be tried again after a
    // failure. Either way `onTested` follows, because the campaign has been stored by then.
    await sendCampaignTest.mutateAsync({ campaignId: campaign.id, typed }).then(
      () => setTyped(''),
      () => {},
    )
    onTested(campaign)
  }
  return (
    <FormSection columns={1} title={t('campaigns.test', 'Test')}>
      <div className="flex items-end gap-2">
        <TextField
          label={t('campaigns.testAddresses', 'Addresses, separated by commas')}
          value={typed}
          onChange={setTyped}
        />
        <Button loading={sendCampaignTest.isPending} disabled={addressesIn(typed).length === 0} onClick={send}>
          {t('campaigns.sendTest', 'Send test')}
        </Button>
      </div>
    </FormSection>
  )
}
