/*
 * Renders one network of the budget step and handles joining, leaving and changing the account
 * that pays. What is shown is derived from the stored row, the connected accounts and the split.
 * Ticking the box and choosing an account both go through pay, which may write to two places: the
 * budget in the draft and the network's row through the mutation. Typed shares take another way,
 * up to the parent through onShares. Settings of the network itself follow below the row once it
 * has a part in the split.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProgramBudget } from '~/packages/core/marketing/programs/splitProgramBudget'
import { reshare, withShares, type Shares } from '~/packages/core/marketing/programs/programShares'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { adPlatformNames, adPlatformOf, adTokenStatus, formatAdMoney } from '~/modules/marketing/ads/ads'
import type { ProgramPlatform } from '~/modules/marketing/ads/programs/programsData'
import { ReconnectButton } from '~/modules/marketing/ads/programs/ReconnectButton'
import { useChoosePlatform } from '~/modules/marketing/ads/programs/useProgramChanges'
import { NetworkExtras } from './NetworkExtras'
import { coinsIn, shareColors, shareColumns } from './shareLook'
import type { StepProps } from './stepProps'

/**
 * One-sign logos for the box beside the name. The box is hidden from screen readers, since the
 * checkbox already carries the full name.
 */
const marks: Record<string, string> = { google: 'G', meta: 'M', linkedin: 'in', tiktok: 'T' }

type Props = StepProps & {
  platform: ProgramPlatform
  /**
   * Shares of all networks, not just this one. The row changes its own entry and hands the whole
   * set back through onShares.
   */
  shares: Shares
  split: ProgramBudget
  onShares: (shares: Shares) => void
}

/** One network: whether it takes part, who pays there, and what it gets. */
export function NetworkRow(props: Props) {
  const { t } = useTranslation('adPrograms')
  const { program, draft, platform: row, networks, accounts, shares, split, onShares } = props
  const { spec, change } = draft
  const { currency } = spec.budget
  const platform = adPlatformOf(row.platform)
  const name = adPlatformNames[platform]
  const own = accounts.filter((one) => one.platform === platform)
  // Falls back to the first connected account when the row names none, or one that is no longer
  // connected. Undefined means that this network has no account at all.
  const account = own.find((one) => one.account_id === row.account_id) ?? own[0]
  // False both without an account and with an expired one. The text below tells the two apart, and
  // ReconnectButton learns through isFirst that nothing was connected before.
  const isSignedIn = account !== undefined && adTokenStatus(account, platform).status !== 'expired'
  const isUsed = row.status !== 'skipped'
  // Once a campaign exists there, or while it is being published, the box is locked and the
  // account can no longer be changed.
  const isBuilt = row.external_campaign_id !== null || row.status === 'publishing'
  // Undefined when the split has nothing for this network. Share, amounts and extras are then left
  // out, even if the row counts as used.
  const part = split.networks.find((one) => one.platform === platform)
  const choose = useChoosePlatform(program.id)
  // Called with an account id alone, it changes who pays on a network that takes part. The
  // checkbox passes the second argument as well, to join or leave.
  const pay = (accountId: string, isNowUsed = true) => {
    const chosen = own.find((one) => one.account_id === accountId)
    // Leaves this network out whether or not it takes part now, so an empty list means it is or
    // would be the only one. An account in EUR then sets the budget to EUR. With another network
    // in use the currency stays as it is.
    const others = networks.filter((one) => one !== platform)
    // Alone in the program an account brings its currency along.
    const money = chosen && isNowUsed && others.length === 0 ? { currency: chosen.currency } : {}
    // The networks as they will be after this click, because networks still shows the state before
    // it. With Google and Meta in use, ticking TikTok gives Google, Meta, TikTok, and unticking
    // Meta gives Google.
    const next = isNowUsed ? [...others, platform] : others
    // Shares are dealt anew when they were set by hand and the set of networks changes. Changing
    // just the account leaves them untouched.
    const isShared = spec.budget.allocationRule === 'manual' && isNowUsed !== isUsed
    const budget = isShared ? withShares(spec.budget, reshare(shares, next)) : spec.budget
    // A mere change of account beside other networks needs nothing in the budget, so the draft is
    // not touched. When both are needed, one call carries shares and currency together.
    if (isShared || money.currency) change({ budget: { ...budget, ...money } })
    // Without a connected account the id is an empty string, which is sent as undefined. A network
    // can therefore be ticked before anybody has signed in.
    choose.mutate({ platform, isUsed: isNowUsed, account: accountId || undefined })
  }
  // The dot beside the name takes its colour by the network's place among those in use, so the
  // second one gets shareColors[1]. It is left out when just one network takes part.
  return (
    <li className="border-b border-border/70 py-3.5">
      <div className={shareColumns}>
        <Checkbox
          hideLabel
          label={name}
          value={isUsed}
          disabled={isBuilt || choose.isPending}
          onChange={(isNowUsed) => pay(account?.account_id ?? '', isNowUsed)}
        />
        <span
          aria-hidden
          className="flex size-8 shrink-0 items-center justify-center rounded-md border bg-card text-sm font-semibold shadow-xs"
        >
          {marks[platform]}
        </span>
        <span className="min-w-0">
          <span className={classes('block text-sm font-medium', !isUsed && 'text-muted-foreground')}>
            {name}
            {isUsed && networks.length > 1 && (
              <span
                aria-hidden
                className={classes('ms-2 inline-block size-2 rounded-full', shareColors[networks.indexOf(platform)])}
              />
            )}
          </span>
          {isSignedIn && own.length > 1 && isUsed && !isBuilt ? (
            <span className="mt-1 block max-w-60">
              <Select
                hideLabel
                size="sm"
                label={t('budget.account', 'Account at {{network}}', { network: name })}
                value={account?.account_id}
                onChange={(id) => pay(id)}
                options={own.map((one) => ({
                  value: one.account_id,
                  label: `${one.account_name ?? one.account_id} · ${one.currency}`,
                }))}
              />
            </span>
          ) : (
            <span className="block truncate text-xs text-muted-foreground">
              {!account
                ? t('budget.notConnected', 'Not connected')
                : isSignedIn
                  ? (account.account_name ?? account.account_id)
                  : t('budget.expired', 'Needs a new sign-in')}
            </span>
          )}
          {/* Money can be planned before anybody signs in. */}
          {isUsed && part && !isSignedIn && (
            <span className="mt-1.5 block">
              <ReconnectButton platform={platform} isFirst={!account} />
            </span>
          )}
        </span>
        {isUsed && part ? (
          <>
            <span className="w-18 justify-self-end">
              <NumberField
                hideLabel
                label={t('budget.shareAt', 'Share of {{network}}', { network: name })}
                unit="%"
                min={0}
                max={100}
                decimals={1}
                value={shares[platform] ?? 0}
                onChange={(share) => onShares({ ...shares, [platform]: share ?? 0 })}
              />
            </span>
            <span className="tnum text-end text-sm font-medium">
              {formatAdMoney(part.daily, { currency, decimals: coinsIn(part.daily) })}
            </span>
            <span className="tnum text-end text-sm text-muted-foreground">
              {part.total === undefined ? '—' : formatAdMoney(part.total, { currency, decimals: coinsIn(part.total) })}
            </span>
          </>
        ) : (
          !isSignedIn && (
            <span className="col-span-3 justify-self-end">
              <ReconnectButton platform={platform} isFirst={!account} />
            </span>
          )
        )}
      </div>
      {isUsed && part && <NetworkExtras {...{ program, draft, platform, part }} />}
    </li>
  )
}
