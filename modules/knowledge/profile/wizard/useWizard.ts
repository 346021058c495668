/*
 * Leads one person through the website step and the open questions, and at the end saves the
 * gathered facts to the company's profile. Until then the answers pile up in a persisted state of
 * their own, which is laid over the saved profile when facts are read. Moving on, going back and
 * correcting change that state and leave the profile alone. Only finish sends the facts off, and
 * it clears the state once that has succeeded.
 */
import { useNavigate } from 'react-router'
import { questions, type QuestionId } from './questions'
import type { BrainProfile } from '~/modules/knowledge/services/profile/brainFiles'
import { mapBusinessType, writtenBusinessType } from '~/modules/knowledge/profile/businessType'
import { useBrainProfile } from '~/modules/knowledge/services/profile/useBrainProfile'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { usePersistedState } from '~/shared/ui/usePersistedState'

/**
 * 'website' comes before the questions and has no entry among them, which after and answer both
 * take into account.
 */
type Step = 'website' | QuestionId | 'end'

type Kept = {
  facts: Partial<BrainProfile>
  step: Step
  /** Where "Back" leads, the latest last. */
  way: Step[]
  /**
   * Counts skipped questions as well. Two answers and then a skip give answered 3, points 20 and
   * streak 0.
   */
  answered: number
  points: number
  streak: number
}

const begun: Kept = { facts: {}, step: 'website', way: [], answered: 0, points: 0, streak: 0 }
const pointsOfAnswer = 10

/** The questions of one person, who can go on later where they stopped. `asksAll` also asks what is known. */
export function useWizard(asksAll: boolean) {
  const { t } = useTranslation('profile')
  const navigate = useNavigate()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const { profile, isNamed, query, save } = useBrainProfile()
  // User and workspace are both part of the key, so that progress in one workspace does not turn
  // up in another, or for another user.
  const [kept, keep, forget] = usePersistedState(`zorvex:brain-setup:${userId}:${workspaceId}`, begun)

  const after = (step: Step, known: Partial<BrainProfile>): Step => {
    // For 'website' findIndex gives -1, so the search starts at 0, the first question; for
    // 'place', at index 1, it starts at 2. If nothing is left to ask from there on, the step
    // becomes 'end'.
    const from = questions.findIndex(({ id }) => id === step) + 1
    return questions.slice(from).find((one) => asksAll || !one.isKnown(known))?.id ?? 'end'
  }
  const go = (answer: Partial<BrainProfile> | undefined) =>
    keep((now) => {
      // Two answers at once belong to the same question.
      if (now.step !== kept.step) return now
      // A skip passes undefined, which spreads to nothing. The next step is chosen with these
      // merged facts, so an answer that also settles a later question spares that one, unless
      // asksAll is set.
      const next = { ...now.facts, ...answer }
      return {
        facts: next,
        step: after(now.step, { ...profile, ...next }),
        way: [...now.way, now.step],
        answered: now.answered + 1,
        points: now.points + (answer ? pointsOfAnswer : 0),
        streak: answer ? now.streak + 1 : 0,
      }
    })
  const facts = { ...profile, ...kept.facts } satisfies Partial<BrainProfile>
  return {
    query,
    profile,
    ...kept,
    /** What is known from before counts, too. */
    answered: Math.max(kept.answered, questions.filter(({ isKnown }) => isKnown(facts)).length),
    /** Whether somebody has said before what the company is called. */
    isNamed: isNamed || Boolean(kept.facts.company_name),
    facts,
    answer(given: Partial<BrainProfile>) {
      go(given)
      // Here kept is still the state of this render, so its step is the one just answered,
      // although go has already asked for the next. The website has no question and takes the
      // fallback.
      const { milestone = text('profile:milestone.website', 'Website') } =
        questions.find(({ id }) => id === kept.step) ?? {}
      const reached = t(milestone.key, milestone.english)
      const title = t('milestone.done', '{{milestone}} done', { milestone: reached })
      showToast({ id: 'brain-milestone', title, duration: 2400 })
    },
    skip: () => go(undefined),
    // Leaves step, way and score as they are, so a fact can be put right without moving on.
    correct: (given: Partial<BrainProfile>) => keep((now) => ({ ...now, facts: { ...now.facts, ...given } })),
    back:
      kept.way.length > 0
        ? () =>
            keep((now) => ({
              ...now,
              step: now.way.at(-1) ?? 'website',
              way: now.way.slice(0, -1),
              answered: Math.max(0, now.answered - 1),
            }))
        : undefined,
    isSaving: save.isPending,
    finish: () => {
      const told = kept.facts
      const { business_type, naics_code, business_description } = { ...profile, ...told }
      // A business type that is known already wins; it is derived from naics_code and the
      // description only where there is none.
      const type = business_type || writtenBusinessType(mapBusinessType(naics_code, business_description))
      const changes = { ...told, business_type: type }
      // The whole profile with the new facts on top, whereas changes holds just what was told here
      // and the type.
      const lastSetupData = { ...profile, ...changes, lastUpdated: new Date().toISOString() }
      const setup = { lastSetupData, documentSetupStatus: 'complete-setup', aiTrainedStatus: 'trained' }
      save.mutate(
        { changes, setup },
        {
          // Forgetting waits for success: after a failed save the answers are still there for
          // another try.
          onSuccess: () => {
            forget()
            showToast({ title: t('saved', 'The AI knows your business now') })
            void navigate('/intelligence/brain', { replace: true })
          },
        },
      )
    },
  }
}

export type Wizard = ReturnType<typeof useWizard>
