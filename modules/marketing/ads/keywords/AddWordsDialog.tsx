/*
 * Takes many keywords in one text and sends them as one change. The same form serves two ends:
 * words that should bring up the ads, which go to an ad group and may carry a bid, and negative
 * ones, which may also hold for the whole campaign. The text is read by `readKeywords` both in the
 * check and on submit, so what was counted and measured is what gets sent. The dialog closes only
 * on success, which leaves the typed words in place after a failure.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { readKeywords, type MatchType } from './keywords'
import { useAddKeywords, useAddNegativeKeywords } from './useKeywordChanges'
import { useMatchTypes } from './useMatchTypes'

type Props = {
  campaign: AdCampaign
  groups: { id: string; name: string }[]
  /** Words for which the ads are not shown. Those can hold for the whole campaign, too, whose place is "". */
  isNegative?: boolean
  /**
   * The id of the group chosen at first. If it is missing, the first group is chosen, even for
   * negative words, so whoever means the whole campaign has to pass "" and not leave it out.
   */
  place?: string
  /**
   * Words to start with. If there are some, the dialog is also told that it is already filled.
   */
  typed?: string
  onClose: () => void
}

/**
 * The message in the check spells this number out, so the two have to change together.
 */
const mostAtOnce = 1000

/** Takes several keywords at once, one in each line. */
export function AddWordsDialog({ campaign, groups, isNegative = false, place, typed = '', onClose }: Props) {
  const { t } = useTranslation('ads')
  const add = useAddKeywords(campaign)
  const leaveOut = useAddNegativeKeywords(campaign)
  const { values, field, check } = useForm(
    { typed, match_type: 'phrase' as MatchType, group: place ?? groups[0]?.id ?? '', bid: null as number | null },
    (form) => {
      // The first rule that is broken gives the message: no words, then more than 1,000, then one
      // that is too long. A word of 80 characters passes, while one of 81 is quoted by its first
      // 30. A missing group is an error only for words that are not negative.
      const words = readKeywords(form.typed)
      const long = words.find((word) => word.length > 80)
      return {
        typed:
          (words.length === 0 && t('keywords.needed', 'Type a keyword')) ||
          (words.length > mostAtOnce && t('keywords.tooMany', 'Add at most 1,000 at once')) ||
          (long && t('keywords.tooLong', '“{{word}}” is longer than 80 characters', { word: `${long.slice(0, 30)}…` })),
        group: !isNegative && !form.group && t('keywords.groupNeeded', 'Choose an ad group'),
      }
    },
  )
  const submit = () => {
    if (!check()) return
    const { match_type, group, bid } = values
    const words = readKeywords(values.typed).map((text) => ({ text, match_type }))
    if (isNegative) {
      const title = t('negatives.added', {
        defaultValue_one: 'Added {{count}} negative keyword',
        defaultValue_other: 'Added {{count}} negative keywords',
        count: words.length,
      })
      // The empty value of “The whole campaign” becomes null here.
      const order = { adGroupId: group || null, keywords: words }
      leaveOut.mutate(order, { onSuccess: () => (showToast({ title }), onClose()) })
    } else {
      // Every word gets the same match type and bid. An empty bid is passed as undefined, not
      // null, and the bid of the ad group then counts.
      const order = { adGroupId: group, keywords: words.map((word) => ({ ...word, bid: bid ?? undefined })) }
      add.mutate(order, {
        // The toast tells how many were added according to the answer, which need not be the
        // number typed. The negative branch counts the words it sent.
        onSuccess: ({ added = 0 }) => {
          showToast({
            title: t('keywords.added', {
              defaultValue_one: 'Added {{count}} keyword',
              defaultValue_other: 'Added {{count}} keywords',
              count: added,
            }),
          })
          onClose()
        },
      })
    }
  }
  const title = isNegative ? t('negatives.add', 'Add negative keywords') : t('keywords.add', 'Add keywords')
  // With just one group the select is hidden for ordinary keywords, as the form starts with that
  // group. With none it is shown without options, and the check keeps the form from being sent.
  const places = groups.map(({ id, name }) => ({ value: id, label: name }))
  return (
    <Dialog
      title={title}
      text={
        isNegative
          ? t('negatives.text', 'People who search for these words don’t see the ads.')
          : t('keywords.text', 'People who search for these words may see the ads.')
      }
      onClose={onClose}
      isFilled={typed !== ''}
      action={{ label: title, onClick: submit, loading: add.isPending || leaveOut.isPending }}
    >
      <div className="grid gap-4">
        <Textarea
          {...field('typed')}
          label={isNegative ? t('negatives.title', 'Negative keywords') : t('keywords.title', 'Keywords')}
          help={t('keywords.oneLine', 'One per line')}
          rows={5}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          <Select {...field('match_type')} label={t('match.label', 'Match')} options={useMatchTypes()} />
          {(isNegative || groups.length !== 1) && (
            <Select
              {...field('group')}
              label={isNegative ? t('negatives.for', 'For') : t('keywords.group', 'Ad group')}
              options={
                isNegative ? [{ value: '', label: t('negatives.whole', 'The whole campaign') }, ...places] : places
              }
            />
          )}
          {!isNegative && (
            <MoneyField
              {...field('bid')}
              label={t('keywords.bid', 'Bid')}
              help={t(
                'keywords.bidHelp',
                'The most that a click may cost. If you leave it empty, the bid of the ad group counts',
              )}
              currency={campaign.currency}
              min={0.01}
            />
          )}
        </div>
      </div>
    </Dialog>
  )
}
