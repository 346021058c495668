/*
 * Holds the whole editor for a program: a head with the steps, the current step, a foot to move on
 * or publish, and the preview beside it or in a sheet. The draft is the shared state. useStepProps
 * derives networks, compilation, issues and takers from it, and the steps, head, foot and preview
 * all work from those same results. Edits go back through draft.change, which leads to the next
 * round of checks. Publishing is the exception to free movement between steps: it sits on the last
 * one and waits until no error is left.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, ChevronLeft, CloudAlert, CloudCheck, CloudUpload, Eye } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { budgetOf, buildAdProgram, compileForNetworks } from '~/packages/core/marketing/programs/buildAdProgram'
import { takersOf } from '~/packages/core/marketing/programs/notTaken'
import { findMissing, type ReviewIssue } from '~/packages/core/marketing/programs/programReadiness'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Sheet } from '~/shared/ui/Sheet'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { adPlatformOf, adTokenStatus } from '~/modules/marketing/ads/ads'
import { adAccountsQuery, adSafetyQuery, type AdAccount } from '~/modules/marketing/ads/adsData'
import {
  isBegun,
  isPlanned,
  placeOfField,
  programAddress,
  programsAddress,
  programSteps,
  stepNames,
  type ProgramStep,
} from '~/modules/marketing/ads/programs/programs'
import type { Program, ProgramPlatform } from '~/modules/marketing/ads/programs/programsData'
import { InlineEditableText } from '~/modules/marketing/ads/programs/review/InlineEditableText'
import { useNotedReview, useProgramAct } from '~/modules/marketing/ads/programs/useProgramChanges'
import type { SavedState } from '~/modules/growth/services/createFieldSaver'
import { UnsavedQuestion } from '~/modules/growth/services/UnsavedQuestion'
import { jsonObject } from '~/packages/db/jsonObject'
import { AudienceStep } from './AudienceStep'
import { BrandStep } from './BrandStep'
import { BudgetStep } from './BudgetStep'
import { PreviewSide } from './PreviewSide'
import { ProgramReviewStep } from './ProgramReviewStep'
import type { StepProps } from './stepProps'
import { TextsStep } from './TextsStep'
import { useProgramDraft, type ProgramDraft } from './useProgramDraft'

type Props = {
  program: Program
  stored: AdProgramSpec
  platforms: ProgramPlatform[]
  step: ProgramStep
  /** Begins anew with what is stored, after somebody else has filled it. */
  onFilled: () => void
}

/** Plans a program in five steps, in any order. All of it is stored while one types. */
export function ProgramBuilder({ program, stored, platforms, step, onFilled }: Props) {
  const { t } = useTranslation('adPrograms')
  // Called once here and passed down, so that the steps and the preview share one draft and one
  // saving state.
  const draft = useProgramDraft(program, stored)
  const props = useStepProps(program, draft, platforms)
  // Decides between two places for the same preview: a column at 80rem and wider, a sheet below
  // that. The head is given onPreview just in the narrow case, and so shows its button only there.
  const isWide = useMatchMedia('(min-width: 80rem)')
  const [isPreviewing, setPreviewing] = useState(false)
  // Until a network is chosen one writes for all of them.
  const written = props.networks.length > 0 ? props.networks : platforms.map((one) => adPlatformOf(one.platform))
  usePageTitle(draft.name || t('unnamed', 'New program'))
  // Asks for a finished save as well as for no errors, so text still on its way to the server does
  // not count. Warnings do not stand in the way.
  const isFaultless = draft.state === 'saved' && props.issues.every(({ level }) => level !== 'error')
  // The hook runs on each render and gets its condition as an argument, since hooks may not stand
  // behind an if. It holds when the review step is open, the stored draft has no errors and at
  // least one platform passes isPlanned.
  useNotedReview(program.id, step === 'review' && isFaultless && platforms.some(isPlanned))
  const { spec, generated } = draft
  // Worked out from the current spec, so the amounts given to the review step are those of the
  // budget as it stands now, not those of the generated proposal.
  const split = budgetOf(spec, props.networks)
  // A missing limit, or one of 0, means that no risk is reported. With a limit of 100, a daily sum
  // of 120 is passed on as budgetRisk, while exactly 100 gives undefined.
  const { maxDailySpend } = spec.guardrails
  // Without a proposal everything was typed, and is looked at all the same.
  const generatedProgram = {
    ...generated,
    budgetAllocation: split.networks.map(({ platform, daily: dailyAmount }) => ({ platform, dailyAmount })),
  }
  // The review step hands back a whole spec, but just brand and creative are taken from it.
  // Budget, targeting and the rest cannot be changed from there.
  return (
    <main
      {...useFocusOnArrival()}
      data-covers-frame
      className="visible absolute inset-0 z-shell flex min-w-0 bg-card outline-none"
    >
      <UnsavedQuestion state={draft.state} />
      <div className="flex min-w-0 flex-1 flex-col">
        <Head
          {...{ draft, step, program }}
          networks={props.networks}
          issues={props.issues}
          onPreview={isWide ? undefined : () => setPreviewing(true)}
        />
        {/* Each step begins at its top. */}
        <div key={step} className="min-h-0 flex-1 overflow-y-auto px-4 pt-5 pb-8 md:px-8">
          {step === 'brand' && <BrandStep {...props} onFilled={onFilled} />}
          {step === 'budget' && <BudgetStep {...props} />}
          {step === 'audience' && <AudienceStep {...props} />}
          {step === 'texts' && <TextsStep {...props} networks={written} />}
          {step === 'review' && (
            <ProgramReviewStep
              research={{ generatedProgram, spec }}
              inputs={props}
              validation={{ issues: props.issues }}
              budgetRisk={maxDailySpend && split.daily > maxDailySpend ? split.daily : undefined}
              enabledPlatforms={props.networks}
              onUpdateSpec={({ brand, creative }) => draft.change({ brand, creative })}
            />
          )}
        </div>
        <Foot {...{ draft, step, program }} issues={props.issues} />
      </div>
      {isWide ? (
        <aside
          aria-label={t('preview.title', 'Preview')}
          className="w-110 shrink-0 overflow-y-auto border-s bg-background px-6 pb-8"
        >
          <PreviewSide {...props} />
        </aside>
      ) : (
        <Sheet title={t('preview.title', 'Preview')} isOpen={isPreviewing} onClose={() => setPreviewing(false)}>
          <div className="px-4 pb-8">
            <PreviewSide {...props} />
          </div>
        </Sheet>
      )}
    </main>
  )
}

/** Checks and compiles what is typed, without asking anybody. */
function useStepProps(program: Program, draft: ProgramDraft, platforms: ProgramPlatform[]): StepProps {
  const workspaceId = useWorkspaceId()
  // Until the accounts have arrived the list is empty, so no network counts as paid for and the
  // checks run on that.
  const { data: accounts = noAccounts } = useQuery(adAccountsQuery(workspaceId))
  const { data: safety } = useQuery(adSafetyQuery(workspaceId))
  const { spec } = draft
  // Checking and compiling is done again when one of the four inputs changes, which includes each
  // edit of the spec. Other renders, such as opening the preview sheet, get the same result
  // objects back.
  const checked = useMemo(() => {
    // A row takes part unless it is skipped, the same rule as the checkbox in NetworkRow. The
    // order of the rows becomes the order of networks, on which the first preview and the colours
    // of the shares depend.
    const used = platforms.filter(({ status }) => status !== 'skipped')
    const networks = used.map((one) => adPlatformOf(one.platform))
    // Made from the spec alone, without accounts or limits. Those enter through findMissing, which
    // also gets this report.
    const report = buildAdProgram(spec, networks)
    // A row whose account is not connected drops out of the list, while one with an expired
    // sign-in stays in it with isSignedIn false. That lets findMissing tell the two cases apart.
    const paying = used.flatMap((row) => {
      const platform = adPlatformOf(row.platform)
      // Both network and id must match. NetworkRow falls back to the first account for display,
      // but here the one stored in the row has to be there.
      const account = accounts.find((one) => one.platform === platform && one.account_id === row.account_id)
      const isSignedIn = account !== undefined && adTokenStatus(account, platform).status !== 'expired'
      return account ? [{ platform, isSignedIn, currency: account.currency }] : []
    })
    // Caps are kept by currency and nothing is converted. With { EUR: 500 } a budget in EUR has
    // the cap 500, and one in USD has none.
    const cap = jsonObject(safety?.[0]?.daily_caps)[spec.budget.currency]
    // The cap comes from JSON, so its type is checked. A text such as '500' is treated as no cap.
    const limits = { isStopped: Boolean(safety?.[0]?.stopped_at), cap: typeof cap === 'number' ? cap : undefined }
    // One list for everybody: the head marks steps by it, the preview shows the errors of a
    // network, and the foot holds back publishing.
    const issues = findMissing(spec, networks, report, paying, limits)
    // A program with faults is compiled all the same, for the preview.
    const compilation = report.compilation ?? compileForNetworks(spec, networks)
    // With no network chosen, all platforms of the program are asked, so the steps can still tell
    // who would take a field.
    const offered = networks.length > 0 ? networks : platforms.map((one) => adPlatformOf(one.platform))
    return { networks, compilation, issues, takers: takersOf(spec, offered) }
  }, [platforms, spec, accounts, safety])
  return { program, draft, platforms, accounts, ...checked }
}

/**
 * Stands outside the hook to stay the same array on each render. An empty array written there
 * would be a new one each time and make the memo run again for nothing.
 */
const noAccounts: AdAccount[] = []

type HeadProps = {
  draft: ProgramDraft
  program: Program
  step: ProgramStep
  issues: ReviewIssue[]
  networks: string[]
  /**
   * Left out when the preview already has its own column. The button in the head depends on it.
   */
  onPreview?: () => void
}

function Head({ draft, program, step, issues, networks, onPreview }: HeadProps) {
  const { t } = useTranslation('adPrograms')
  // Collects the steps that hold an error. Two errors in the budget and one in the texts give a
  // set of two steps. Warnings, and errors without a field, mark no step.
  const wrong = new Set(
    issues.flatMap(({ level, field }) => (level === 'error' && field ? placeOfField(field).step : [])),
  )
  // Counts by the step that is open, not by what was visited. Going back from the fourth step to
  // the second takes the colour from the third and fourth bars.
  const reached = programSteps.indexOf(step)
  return (
    <header className="shrink-0 px-4 pt-3 pb-3 md:px-8">
      <div className="flex h-8 items-center gap-3">
        <Link
          to={programsAddress}
          className="touch-target relative -ms-1 flex items-center gap-1 text-sm text-muted-foreground"
        >
          <ChevronLeft size={14} className="rtl:-scale-x-100" aria-hidden />
          {t('programs', 'Programs')}
        </Link>
        <span className="flex-1" />
        <Saved state={draft.state} onSave={draft.save} />
        {onPreview && (
          <Button size="sm" icon={Eye} onClick={onPreview}>
            {t('preview.title', 'Preview')}
          </Button>
        )}
      </div>
      <h1 className="heading mt-1 text-2xl">
        <InlineEditableText
          label={t('name', 'Name')}
          value={draft.name || t('unnamed', 'New program')}
          onSave={(name) => draft.change({ name })}
        />
      </h1>
      <ol className="mt-5 flex gap-2">
        {programSteps.map((one, at) => {
          // The tick asks for three things: the step lies before the open one, holds no error and
          // has been begun. On the third step reached is 2, so just the first two can have it.
          // isBegun keeps an untouched step without errors from looking finished.
          const isDone = at < reached && !wrong.has(one) && isBegun(one, draft.spec, networks)
          return (
            <li key={one} className="min-w-0 flex-1">
              <Link
                to={programAddress(program.id, one)}
                replace
                aria-current={one === step ? 'step' : undefined}
                className="block"
              >
                <span
                  className={classes(
                    'block h-1 rounded-full',
                    one === step ? 'bg-primary' : at < reached ? 'bg-primary/45' : 'bg-muted',
                  )}
                />
                <span
                  className={classes(
                    'mt-2 flex items-center gap-1.5 text-sm',
                    one === step ? 'font-medium' : 'text-muted-foreground',
                  )}
                >
                  <span className="truncate">{t(stepNames[one].key, stepNames[one].english)}</span>
                  {isDone && <Check size={14} className="shrink-0 text-green-text" aria-hidden />}
                </span>
              </Link>
            </li>
          )
        })}
      </ol>
    </header>
  )
}

/** The only sign of saving. */
function Saved({ state, onSave }: { state: SavedState; onSave: () => Promise<void> }) {
  const { t } = useTranslation('adPrograms')
  // Picks icon and words by state. As the lookup is typed by SavedState, a new state needs an
  // entry here before the code passes the type check.
  const { icon: Icon, words } = {
    saved: { icon: CloudCheck, words: t('saved.saved', 'Saved') },
    saving: { icon: CloudUpload, words: t('saved.saving', 'Saving…') },
    failed: { icon: CloudAlert, words: t('saved.failed', 'Not saved yet') },
  }[state]
  // The output element is a live region, so screen readers hear of a change in saving. The catch
  // keeps a failed retry from becoming an unhandled rejection; what is shown follows from state
  // and not from this promise.
  return (
    <output className="flex items-center gap-1.5 text-xs text-muted-foreground">
      <Icon size={14} aria-hidden />
      {words}
      {state === 'failed' && (
        <Button size="xs" variant="link" loading={false} onClick={() => onSave().catch(() => undefined)}>
          {t('saved.again', 'Try again')}
        </Button>
      )}
    </output>
  )
}

/** On to the next step, and from the last one to the networks. */
function Foot({ draft, program, step, issues }: Omit<HeadProps, 'onPreview' | 'networks'>) {
  const { t } = useTranslation('adPrograms')
  const navigate = useNavigate()
  const act = useProgramAct(program.id)
  const at = programSteps.indexOf(step)
  // Reading past either end of the array gives undefined. On the first step at - 1 is -1, so there
  // is no way back. On the last of five, at + 1 is 5, so Publish takes the place of Continue.
  const [before, next] = [programSteps[at - 1], programSteps[at + 1]]
  // Replaces the entry in the browser's history, as the links in the head do. The browser's back
  // button then leaves the builder rather than walking through the steps.
  const go = (to: ProgramStep) => navigate(programAddress(program.id, to), { replace: true })
  // Unlike isFaultless above, this does not ask whether the draft is saved, because publish saves
  // it first.
  const isReady = issues.every(({ level }) => level !== 'error')
  const publish = async () => {
    // Must come first, since the publish action sends no spec along and so has to find the last
    // edits stored. If saving fails, the rejection ends the function here and nothing is
    // published.
    await draft.save()
    await act.mutateAsync({ action: 'publish' })
    // Reached after the action has succeeded. The address has no step in it, so it leads to the
    // program itself, and without replace the builder stays in the history.
    await navigate(programAddress(program.id))
  }
  // Leaving a step is possible with errors in it; they hold back just the last button. The note on
  // the left appears on the last step and says either that all is built paused or that something
  // is missing.
  return (
    <footer className="flex h-16 shrink-0 items-center justify-end gap-3 border-t px-4 md:px-8">
      {!next && (
        <span className="me-auto text-sm text-muted-foreground">
          {isReady
            ? t('builtPaused', 'Everything is built paused. What runs already stays as it is.')
            : t('notReady', 'Something is still missing')}
        </span>
      )}
      {before && (
        <Button variant="ghost" onClick={() => go(before)}>
          {t('back', 'Back')}
        </Button>
      )}
      {next ? (
        <Button variant="primary" onClick={() => go(next)}>
          {t('continue', 'Continue')}
        </Button>
      ) : (
        <Button variant="primary" disabled={!isReady} loading={act.isPending} onClick={publish}>
          {t('publish', 'Publish')}
        </Button>
      )}
    </footer>
  )
}
