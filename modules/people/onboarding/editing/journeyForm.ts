import type { WholeJourney } from '~/modules/people/onboarding/onboardingData'
import { editedStep, type EditedStep } from '~/modules/people/onboarding/steps'
import { changesOf } from '~/shared/records/changesOf'

export const formOf = ({ name, description, estimated_duration_hours, auto_assign, steps }: WholeJourney) => ({
  name,
  description: description ?? '',
  estimated_duration_hours,
  auto_assign,
  steps: steps.toSorted((a, b) => a.sort_order - b.sort_order).map(editedStep),
})
export type JourneyForm = ReturnType<typeof formOf>

const byId = (steps: EditedStep[]) => new Map(steps.map((step) => [step.id, step]))

/** The ids of one order, with those that only the other one has behind the step that they follow there. */
function joinedOrder(leading: string[], following: string[]): string[] {
  const order = [...leading]
  for (const [index, id] of following.entries()) {
    if (!order.includes(id)) order.splice(index === 0 ? 0 : order.indexOf(following[index - 1]!) + 1, 0, id)
  }
  return order
}

/** What somebody has changed in a journey since it was as at `first`, upon how colleagues have left it by now. */
export function changedUpon(now: JourneyForm, mine: JourneyForm, first: JourneyForm): JourneyForm {
  const [theirs, own, before] = [byId(now.steps), byId(mine.steps), byId(first.steps)]
  const isMoved =
    [...own.keys()].filter((id) => before.has(id)).join() !== [...before.keys()].filter((id) => own.has(id)).join()
  const order = isMoved
    ? joinedOrder([...own.keys()], [...theirs.keys()])
    : joinedOrder([...theirs.keys()], [...own.keys()])
  const steps = order.flatMap((id) => {
    const [stored, typed, former] = [theirs.get(id), own.get(id), before.get(id)]
    if (!typed) return stored && !former ? [stored] : []
    const changes = former ? changesOf(typed, former) : typed
    // What a colleague has removed comes back only with new words.
    return stored || Object.keys(changes).length > 0 ? [{ ...(stored ?? typed), ...changes }] : []
  })
  return { ...now, ...changesOf(mine, first), steps }
}
