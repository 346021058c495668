/*
 * Lets a person write a new campaign or edit a draft, with its audience and its ads, and stores
 * all of it in one database call. The form state is the single source: fields, audience, ads and
 * preview read its values and hand changes back to it. For a new campaign the values are also
 * written to local storage on each change and read back when the dialog opens again. Saving first
 * checks the form, then finds the account that pays, and only then sends; after success the
 * queries are refreshed before the dialog closes.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import { adPlatforms } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { localText, readJson } from '~/packages/db/textStore'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { adAccountsAddress, adAddress, adPlatformNames } from '~/modules/marketing/ads/ads'
import { adAccountsQuery, type AdAccount, type AdCampaign } from '~/modules/marketing/ads/adsData'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'
import { adFormOf, emptyAdForm, newAdText, payingAccount, type AdForm, type AdText } from './adForm'
import { AdLooks } from '~/modules/marketing/ads/preview/AdLooks'
import { WriteTexts } from '~/modules/marketing/ads/optimizer/WriteTexts'
import { AdFields } from './AdFields'
import { AudienceFields } from './AudienceFields'
import { useAdProblems } from './useAdProblems'

/** What was typed into a new campaign outlives a reload, and the way to the accounts. Each workspace has its own. */
const useDraftKey = () => `zorvex:ad_draft:${useUserId()}:${useWorkspaceId()}`

/**
 * With a campaign the dialog edits it. With neither campaign nor start it is a new one that uses
 * the stored draft; with start it is a new one that leaves the stored draft alone.
 */
type Props = {
  campaign?: AdCampaign
  /** With what a new one begins, in place of what was typed before. */
  start?: AdForm
  onClose: () => void
}

/** Writes a campaign with its ads. It exists only here until it is activated. */
export function AdCampaignDialog({ campaign, start, onClose }: Props) {
  const { t } = useTranslation('ads')
  const { data: accounts } = useQuery(adAccountsQuery(useWorkspaceId()))
  const draftKey = useDraftKey()
  // Read once, on the first render, because the effect below soon writes to the same key. When
  // editing or when start is given, nothing is read.
  const [kept] = useState(() => (campaign || start ? undefined : readJson<AdForm>(localText.get(draftKey))))
  const problemsOf = useAdProblems(true)
  // The first function picks the beginning: the campaign, else start, else the stored draft, else
  // an empty form. The second gives a message per field, and an empty or false result means the
  // field is fine. An empty account passes, as does any account while the list is still loading.
  // An end on the same day as the start passes, an earlier one does not, and a total budget needs
  // an end. For the ads, the first problem found among them stands for the whole list.
  const form = useForm<AdForm>(
    () => (campaign ? adFormOf(campaign) : (start ?? kept ?? emptyAdForm())),
    (values) => ({
      account:
        values.account !== '' &&
        accounts !== undefined &&
        !payingAccount(values, accounts) &&
        t('accountGone', 'This account is not connected any more. Choose another one'),
      end_date:
        values.start_date && values.end_date && values.end_date < values.start_date
          ? t('endsBefore', 'It ends before it starts')
          : !values.end_date && values.budget_type === 'lifetime' && t('endNeeded', 'A total budget needs an end date'),
      creatives: values.creatives.flatMap((ad) => Object.values(problemsOf(ad)))[0],
    }),
  )
  const { values } = form
  // Also runs after the first render, so an untouched form is stored as well. Editing and a given
  // start are left out, or they would overwrite what somebody typed into a new campaign.
  useEffect(() => {
    if (!campaign && !start) localText.set(draftKey, JSON.stringify(values))
  }, [campaign, start, values, draftKey])
  // With start no key is handed over, so saving that campaign does not remove a draft typed
  // earlier.
  const save = useSaveAd(campaign, start ? undefined : draftKey, onClose)
  // The account that would pay for the values as they are now. It can be missing, so the audience
  // and the preview have to cope without one.
  const paying = payingAccount(values, accounts ?? [])
  // Nothing is sent while the accounts are loading: the check lets any account pass until then,
  // and saving could not find the one that pays.
  const submit = () => {
    if (!accounts || !form.check()) return
    save(values, accounts)
  }
  // Finds the ad by its id, not its place, and builds on the values before the change, so two
  // changes in a row do not undo each other. The other ads stay the same objects.
  const changeAd = (id: string, changes: Partial<AdText>) =>
    form.change((before) => ({
      creatives: before.creatives.map((one) => (one.id === id ? { ...one, ...changes } : one)),
    }))
  return (
    <Dialog
      size="lg"
      title={campaign ? t('editTitle', 'Edit Ad Campaign') : t('new', 'New Ad Campaign')}
      text={t('newText', 'Nothing is shown, and nothing costs money, until you activate it.')}
      isFilled={false}
      onClose={onClose}
      action={{
        label: campaign ? t('save', 'Save changes') : t('create', 'Create draft'),
        onClick: submit,
        loading: save.isPending,
        disabled: !accounts,
      }}
    >
      <CampaignFields form={form} accounts={accounts ?? []} />
      <AudienceFields form={values} account={paying?.account_id} onChange={(targeting) => form.change({ targeting })} />
      <div className="mt-6 flex flex-wrap items-center justify-between gap-2">
        <h3 className="text-sm font-semibold">{t('adsOf', 'Ads')}</h3>
        <WriteTexts campaignId={campaign?.id} form={values} onChange={form.change} />
      </div>
      <div className="mt-2 grid gap-3">
        {values.creatives.map((ad, at) => (
          <AdFields
            key={ad.id}
            ad={ad}
            platform={values.platform}
            place={at + 1}
            problems={form.isTried ? problemsOf(ad) : undefined}
            onChange={(changes) => changeAd(ad.id, changes)}
            onRemove={() => form.change({ creatives: values.creatives.filter((one) => one !== ad) })}
          />
        ))}
      </div>
      <div className="mt-3">
        <Button icon={Plus} onClick={() => form.change({ creatives: [...values.creatives, newAdText()] })}>
          {t('addAd', 'Add ad')}
        </Button>
      </div>
      {values.creatives.length > 0 && (
        <>
          <h3 className="mt-6 mb-2 text-sm font-semibold">{t('preview.title', 'Preview')}</h3>
          <AdLooks
            isDraft
            ads={values.creatives}
            platform={values.platform}
            companyName={paying?.account_name ?? undefined}
          />
        </>
      )}
    </Dialog>
  )
}

/**
 * Gives back a function that saves, with isPending attached to it. The account is looked up before
 * the mutation starts, so the mutation can rely on having one.
 */
function useSaveAd(campaign: AdCampaign | undefined, draftKey: string | undefined, onClose: () => void) {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  const navigate = useNavigate()
  const refresh = useAdRefresh()
  // Made once for as long as the dialog is open. A second attempt after a failure sends the same
  // id; with a new one each time, a save whose answer got lost could be stored twice.
  const [newId] = useState(() => crypto.randomUUID())
  const keep = useMutation({
    mutationFn: async ({ form, account }: { form: AdForm; account: AdAccount }) => {
      // The form's account is the network's own id, while the database wants the id of the
      // account's row. So it is taken out here and account_id is set below. The ads travel by
      // themselves.
      const { creatives, account: _, ...fields } = form
      // The values after the spread win over those of the form. An emptied budget is stored as 0.
      const p_campaign = {
        ...fields,
        id: campaign?.id ?? newId,
        account_id: account.id,
        budget_amount: form.budget_amount ?? 0,
      }
      // A link that safeWebAddress gives nothing for is stored as null, not as it was typed.
      const p_creatives = creatives.map((ad) => ({ ...ad, link_url: safeWebAddress(ad.link_url) ?? null }))
      // Campaign and ads go in one call, so there is no second request that could fail after the
      // first has gone through.
      const stored = { p_workspace_id: workspaceId, p_campaign, p_creatives }
      // A failure has to be thrown here: otherwise onSuccess would run, close the dialog and
      // remove the draft.
      return (await backendClient.rpc('save_ad_campaign', stored).throwOnError()).data
    },
    // The refresh is awaited before closing, so the dialog stays busy until it is done. An edited
    // campaign ends with a message; a new one is opened by the id that the database returned.
    onSuccess: async (id) => {
      await refresh()
      onClose()
      if (campaign) return showToast({ title: t('i18n.campaignUpdated', 'Campaign updated') })
      // Removed only after the database has taken the campaign. Until then a failed save or a
      // reload can go back to it.
      if (draftKey) localText.remove(draftKey)
      void navigate(adAddress(id))
    },
    meta: { failureTitle: t('budgetFailed', 'The campaign could not be updated') },
  })
  // Without a paying account nothing is sent and the dialog is not closed. The message offers the
  // way to the accounts, and a new campaign's draft is still in local storage after that detour.
  const save = (form: AdForm, accounts: AdAccount[]) => {
    const account = payingAccount(form, accounts)
    if (account) return keep.mutate({ form, account })
    showToast({
      kind: 'error',
      title: t('i18n.pleaseConnectYourAdPlatformFirst', 'Please connect your ad platform first'),
      text: t('typedStays', 'What you typed stays here.'),
      action: { label: t('accounts', 'Accounts'), onClick: () => void navigate(adAccountsAddress) },
    })
  }
  // The function is made anew on each render, so the flag attached to it is the current one.
  return Object.assign(save, { isPending: keep.isPending })
}

type FieldsProps = { form: ReturnType<typeof useForm<AdForm>>; accounts: AdAccount[] }

/**
 * Draws the fields of the campaign itself. Choosing another platform clears the account, because
 * accounts belong to one platform and the old choice would not be among the new options.
 */
function CampaignFields({ form: { values, field, change }, accounts }: FieldsProps) {
  const { t } = useTranslation('ads')
  const own = accounts.filter((one) => one.platform === values.platform)
  // With no account chosen, the list shows this one without writing it into the form. Saving asks
  // payingAccount again with the same values, so what is shown and what is stored agree.
  const paying = payingAccount(values, accounts)
  // Used until there is a paying account: without one, a workspace in EUR sees its budget field in
  // EUR, and USD is the last resort.
  const workspaceCurrency = useWorkspaceCurrency() ?? 'USD'
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <div className="sm:col-span-2">
        <TextField {...field('name')} label={t('labels.name', 'Name')} placeholder={t('newName', 'New Campaign')} />
      </div>
      <Select
        label={t('i18n.platform', 'Platform')}
        value={values.platform}
        onChange={(platform) => change({ platform, account: '' })}
        options={adPlatforms.map((value) => ({ value, label: adPlatformNames[value] }))}
      />
      <Select
        {...field('account')}
        value={values.account || paying?.account_id}
        label={t('i18n.account', 'Account')}
        placeholder={t('noAccount', 'None connected')}
        options={own.map((one) => ({ value: one.account_id, label: one.account_name ?? one.account_id }))}
      />
      <Select
        {...field('objective')}
        label={t('objective', 'Goal')}
        options={[
          { value: 'awareness', label: t('objectives.awareness', 'Visibility') },
          { value: 'traffic', label: t('objectives.traffic', 'Visits to a page') },
        ]}
      />
      <div className="grid grid-cols-2 gap-2">
        <MoneyField
          {...field('budget_amount')}
          label={t('budget', 'Budget')}
          min={0}
          currency={paying?.currency ?? workspaceCurrency}
        />
        <Select
          {...field('budget_type')}
          label={t('i18n.budgetType', 'Budget Type')}
          options={[
            { value: 'daily', label: t('budgetTypes.daily', 'Per day') },
            { value: 'lifetime', label: t('budgetTypes.lifetime', 'In total') },
          ]}
        />
      </div>
      <DatePicker {...field('start_date')} label={t('starts', 'Starts')} placeholder={t('atOnce', 'When activated')} />
      <DatePicker {...field('end_date')} label={t('ends', 'Ends')} placeholder={t('never', 'When you pause it')} />
    </div>
  )
}
