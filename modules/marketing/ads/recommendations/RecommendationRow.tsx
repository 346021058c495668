/*
 * Renders one recommendation with its title, expected gain, proposed change and past reason, and
 * next to it the acts its status allows. The wording comes from useRecommendationWords, the
 * decisions go through useDecideRecommendations. Dismissing is handed to the parent, which opens a
 * dialog, while applying, undoing and bringing back are sent from here. The same row serves the
 * full screen and the section of a single campaign.
 */
import { Check, ExternalLink, Undo2, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { safeLink } from '~/shared/ui/safeLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'
import { adAddress, adPlatformNames, adPlatformOf } from '~/modules/marketing/ads/ads'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useAskAboutRaises } from '~/modules/marketing/ads/useAskAboutRaises'
import type { AdRecommendation } from './recommendationsData'
import { useDecideRecommendations, type RecommendationAct } from './useRecommendationActs'
import { recommendationTypeLabel, RecommendationTypeIcon } from './recommendationTypes'
import { adWordsOf, budgetsOf, useRecommendationWords } from './useRecommendationWords'
import { MarkedText } from '~/shared/ui/MarkedText'

type Props = {
  row: AdRecommendation
  /** The box with which it is chosen. */
  start?: ReactNode
  /** It stands beside its campaign. */
  isOfCampaign?: boolean
  /**
   * Should let the user confirm the dismissal; the row itself sends nothing when this is called.
   */
  onDismiss: () => void
}

/** Stored in place of a reason. */
const bulk = 'Bulk dismissed'

/** One suggestion: what it would change and bring, and what can be done about it. */
export function RecommendationRow({ row, start, isOfCampaign = false, onDismiss }: Props) {
  const { t } = useTranslation('ads')
  const { adRecommendationTitle, changeOf, gainOf } = useRecommendationWords()
  const { account, campaign } = row
  // RecommendationsScreen sends this very English text when several are dismissed at once. Both
  // literals must stay equal, otherwise the row shows the stored English instead of a translation.
  // A reason typed by a person is shown as it is.
  const reason = row.dismiss_reason === bulk ? t('recommended.bulk', 'Bulk dismissed') : row.dismiss_reason
  const gain = gainOf(row)
  const words = adWordsOf(row)
  // Without an account this is empty and the row says that it is no longer connected. An account
  // without a name shows its network alone, with no stray dot, because filter drops the gap.
  const name =
    account && [adPlatformNames[adPlatformOf(account.platform)], account.account_name].filter(Boolean).join(' · ')
  // Beside its campaign, a Google suggestion is titled by its type alone, and the line naming
  // campaign and account is left out.
  return (
    <li className="flex flex-wrap items-start gap-x-3 gap-y-2 py-3 text-sm">
      {start}
      <div className="min-w-48 flex-1">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1 font-medium">
          <RecommendationTypeIcon type={row.recommendation_type} />
          {isOfCampaign && account?.platform === 'google'
            ? recommendationTypeLabel(row.recommendation_type)
            : adRecommendationTitle(row)}
          {gain && <StatusBadge status="gain" label={gain} variant="green" showDot={false} />}
        </p>
        <p className="tnum mt-0.5 text-muted-foreground">{changeOf(row)}</p>
        {words && (
          <blockquote className="my-1 border-s-2 ps-3">
            <p className="font-medium">{words[0]}</p>
            <p className="text-muted-foreground">{words[1]}</p>
          </blockquote>
        )}
        {!isOfCampaign && (
          <p className="mt-0.5 text-xs text-subtle-foreground">
            {campaign && (
              <Link to={adAddress(campaign.id)} className="touch-target relative hover:underline">
                {campaign.name}
              </Link>
            )}
            {campaign && ' · '}
            {name ?? t('recommended.noAccount', 'Its account is no longer connected')}
          </p>
        )}
        {reason && <p className="mt-0.5 text-xs text-subtle-foreground">“{reason}”</p>}
      </div>
      <Acts row={row} onDismiss={onDismiss} />
    </li>
  )
}

/**
 * Chooses the buttons by status: bring back for dismissed, undo for applied while it is possible,
 * and apply or dismiss for the rest. People who may not edit ads get none.
 */
function Acts({ row, onDismiss }: Pick<Props, 'row' | 'onDismiss'>) {
  const { t } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  const decide = useDecideRecommendations()
  const askAboutRaises = useAskAboutRaises()
  const now = useNow()
  const { status, can_revert, revert_expires_at: until, content } = row
  // Returns a handler instead of running at once, so it can be given to onClick directly. apply
  // therefore needs the second pair of brackets.
  const run = (act: RecommendationAct) => () => decide.mutateAsync({ act, rows: [row] })
  // Asks about budget raises first and sends nothing unless the answer is yes. Whoever adds
  // another way to apply has to keep this question in front of it.
  const apply = async () => {
    if (await askAboutRaises(budgetsOf([row]))) await run('apply_recommendation')()
  }
  // Some suggestions carry a link in their content. If safeLink accepts it, the link takes the
  // place of the Apply button, and the change is made at the network.
  const elsewhere = safeLink(jsonText(jsonObject(content).url))
  // Stands after the hooks because React needs them called in the same order on each render.
  if (!isAdEditor) return null
  if (status === 'dismissed') {
    return (
      <Button size="sm" icon={Undo2} loading={decide.isPending} onClick={run('restore_dismissed')}>
        {t('recommended.restore', 'Bring back')}
      </Button>
    )
  }
  if (status === 'applied') {
    // Compared with false on purpose of the null case: a row where this is not recorded keeps its
    // undo.
    if (can_revert === false) return null
    // Without an end the undo does not run out. With an end at 12:00 it is still offered at 12:00
    // sharp and gone a moment later, when the note about the expired window replaces it.
    const isLate = until !== null && Date.parse(until) < now.getTime()
    return isLate ? (
      <span className="text-xs text-subtle-foreground">
        {t('i18n.revertWindowHasExpired', 'Revert window has expired')}
      </span>
    ) : (
      <span className="flex flex-col items-end gap-1">
        <Button size="sm" icon={Undo2} loading={decide.isPending} onClick={run('revert_recommendation')}>
          {t('recommended.undo', 'Undo')}
        </Button>
        {until && (
          <span className="text-xs text-subtle-foreground">
            <MarkedText text={t('recommended.until', 'Until {{when}}')} values={{ when: <Moment value={until} /> }} />
          </span>
        )}
      </span>
    )
  }
  // Dismissing stays possible here even when the suggestion can be applied at the network alone.
  return (
    <span className="flex items-center gap-1">
      {elsewhere ? (
        <a
          href={elsewhere}
          target="_blank"
          rel="noreferrer"
          className="inline-flex h-7 items-center gap-1.5 px-2 font-medium text-primary-text"
        >
          {t('recommended.there', 'Apply there')}
          <ExternalLink size={14} aria-hidden />
        </a>
      ) : (
        <Button size="sm" icon={Check} loading={decide.isPending} onClick={apply}>
          {t('recommended.apply', 'Apply')}
        </Button>
      )}
      <IconButton icon={X} size="sm" label={t('recommended.dismiss', 'Dismiss')} onClick={onDismiss} />
    </span>
  )
}
