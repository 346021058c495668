/*
 * Collects the texts of a new search ad, checks them and sends them to the google-ads-api
 * function. Headlines and descriptions are typed into text areas, and one line reader turns them
 * into lists for the checks, the preview and the request, so all three work on the same lines. The
 * button first runs the form's checks and then the mutation. Success closes the dialog, and the
 * cached ad lists are refreshed whatever the outcome.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { adGroupsQuery } from '~/modules/marketing/ads/keywords/keywordsData'
import { AdPreview } from '~/modules/marketing/ads/preview/AdPreview'

/** What was typed, one text in each line. */
const readLines = (typed: string) => [
  ...new Set(
    typed
      .split('\n')
      .map((line) => line.trim())
      .filter(Boolean),
  ),
]

/** Writes a search ad. The more headlines it has, the better Google can fit it to a search. */
export function SearchAdDialog({ campaign, onClose }: { campaign: AdCampaign; onClose: () => void }) {
  const { t } = useTranslation('ads')
  // The list is empty until the groups arrive, and the create button stays disabled for as long as
  // it is.
  const { data: groups = [] } = useQuery(adGroupsQuery(campaign))
  // The three numbers are the fewest lines, the most lines and the most characters in a line.
  // Blank lines and repeats are gone before counting: "Shoes", "Shoes", an empty line and "Boots"
  // make 2, which is too few for headlines. Undefined means there is no problem.
  const problemOf = (typed: string, [least, most, longest]: [number, number, number]) => {
    const lines = readLines(typed)
    // Length is tested before the count, and the message quotes the first line that is too long.
    // The length is in UTF-16 units, so many emoji count as 2.
    const long = lines.find((line) => line.length > longest)
    if (long) return t('searchAd.long', '“{{line}}” is longer than {{longest}} characters', { line: long, longest })
    return lines.length < least || lines.length > most
      ? t('searchAd.count', 'Write {{least}} to {{most}}, one per line', { least, most })
      : undefined
  }
  // A check that passes gives false or undefined. A group must be chosen only where there are
  // several, which is also when the Select is shown. The two path parts have no check here; their
  // fields stop at 15 characters.
  const { values, field, check } = useForm(
    { headlines: '', descriptions: '', link: '', path1: '', path2: '', group: '' },
    (form) => ({
      headlines: problemOf(form.headlines, [3, 15, 30]),
      descriptions: problemOf(form.descriptions, [2, 4, 90]),
      link: !safeWebAddress(form.link) && t('linkNeeded', 'Type the address of a page'),
      group: groups.length > 1 && !form.group && t('keywords.groupNeeded', 'Choose an ad group'),
    }),
  )
  const queryClient = useQueryClient()
  // Worked out again at each render, so the preview follows the typing.
  const [headlines, descriptions] = [readLines(values.headlines), readLines(values.descriptions)]
  const create = useMutation({
    // With a single group nothing was chosen, so the empty value falls through to the first group.
    // With several, the check has already asked for a choice.
    mutationFn: () =>
      callFunction('google-ads-api', {
        action: 'create_responsive_ad',
        workspace_id: campaign.workspace_id,
        campaign_id: campaign.id,
        ad_group_id: values.group || groups[0]?.id,
        data: {
          headlines,
          descriptions,
          final_url: safeWebAddress(values.link),
          path1: values.path1.trim(),
          path2: values.path2.trim(),
        },
      }),
    // Closing happens on success alone, so after a failure the dialog stays open with what was
    // typed.
    onSuccess: () => {
      showToast({ title: t('i18n.responsiveSearchAdCreated', 'Responsive search ad created') })
      onClose()
    },
    // The key is a prefix and matches the list of every campaign, as searchAdsQuery adds the
    // campaign id behind it. It runs after a failure too, since an error does not prove that no ad
    // was made. Returning the promise keeps the mutation pending until the refetch is done.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['google-ads-ads'] }),
    meta: { failureTitle: t('searchAd.notCreated', 'The ad could not be created') },
  })
  return (
    <Dialog
      size="lg"
      title={t('searchAd.new', 'New search ad')}
      text={t('searchAd.text', 'Google puts together what fits each search, and rates how much it has to choose from.')}
      onClose={onClose}
      action={{
        label: t('searchAd.create', 'Create ad'),
        // The request goes out only if check returns something truthy.
        onClick: () => check() && create.mutate(),
        loading: create.isPending,
        disabled: groups.length === 0,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Textarea
          {...field('headlines')}
          rows={6}
          label={t('searchAd.headlines', 'Headlines')}
          help={t('searchAd.headlinesHelp', '3 to 15, one per line, with up to 30 characters each')}
        />
        <Textarea
          {...field('descriptions')}
          rows={6}
          label={t('searchAd.descriptions', 'Descriptions')}
          help={t('searchAd.descriptionsHelp', '2 to 4, one per line, with up to 90 characters each')}
        />
        <TextField {...field('link')} label={t('link', 'Link')} inputMode="url" placeholder="https://" />
        <div className="grid grid-cols-2 gap-2">
          <TextField {...field('path1')} label={t('searchAd.path', 'Shown path')} maxLength={15} />
          <TextField {...field('path2')} label={t('searchAd.path2', 'Second part of the path')} maxLength={15} />
        </div>
        {groups.length > 1 && (
          <Select
            {...field('group')}
            label={t('keywords.group', 'Ad group')}
            options={groups.map(({ id, name }) => ({ value: id, label: name }))}
          />
        )}
      </div>
      <h3 className="mt-6 mb-2 text-sm font-semibold">{t('preview.title', 'Preview')}</h3>
      <AdPreview
        headlines={headlines}
        descriptions={descriptions}
        finalUrls={[safeWebAddress(values.link) ?? '']}
        path1={values.path1}
        path2={values.path2}
        companyName={campaign.account?.account_name ?? undefined}
      />
    </Dialog>
  )
}
