import { useEffect, useEffectEvent, useRef, useState, type RefObject } from 'react'
import { showToast } from './showToast'

/** A refusal keeps the old value and says why; what could not be sent keeps the new one. */
export type SaveOutcome = 'saved' | 'unsent' | { refused: string }

/** Where a draft outlives its field, until it is saved or thrown away. */
export type DraftMemory<Value> = { draft: Value | undefined; keep: (draft: Value) => void; forget: () => void }

type Options<Value> = {
  value: Value
  onSave?: (value: Value) => Promise<SaveOutcome>
  check?: (value: Value) => string | undefined
  /** Where the field stands. */
  place: RefObject<HTMLElement | null>
  startsOpen?: boolean
  memory?: DraftMemory<Value>
}

type Step<Value> =
  | { name: 'shown'; problem?: string }
  | { name: 'editing'; draft: Value; problem?: string }
  | { name: 'saving' | 'unsent'; draft: Value }

const untouched = { name: 'shown' } as const

/** Everything between the click on a value and its being saved. */
export function useEditInPlace<Value>({ value, onSave, check, place, startsOpen, memory }: Options<Value>) {
  const [step, setStep] = useState<Step<Value>>(startsOpen ? { name: 'editing', draft: value } : untouched)
  /** The events of one key press come before the next drawing. */
  const latest = useRef(step)
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined)
  const go = (next: Step<Value>) => {
    latest.current = next
    setStep(next)
  }
  const isUnreadable = () =>
    [...(place.current?.querySelectorAll('input') ?? [])].some((field) => field.validity.customError)

  async function save(draft: Value) {
    const outcome = await onSave?.(draft)
    if (outcome === 'saved') memory?.forget()
    // Somebody may have begun anew meanwhile.
    if (latest.current.name !== 'saving' || latest.current.draft !== draft) return
    if (outcome === 'unsent') go({ name: 'unsent', draft })
    else go({ name: 'shown', problem: typeof outcome === 'object' ? outcome.refused : undefined })
  }

  /** With its field the focus falls back to the page or the sheet around; after the tab key it stands on the next field. */
  function takeLostFocus() {
    if (document.activeElement?.contains(place.current)) place.current?.querySelector<HTMLElement>('button, a')?.focus()
  }

  /** Whoever has closed what the field lies in would take the value for saved. */
  function tellRefusal() {
    const { current } = latest
    if (current.name === 'editing' && current.problem) showToast({ kind: 'error', title: current.problem })
  }
  const tellOnLeaving = useEffectEvent(tellRefusal)
  useEffect(() => () => tellOnLeaving(), [])

  /** `keepsFocus`: the person stays here, and the focus must not get lost with the field. */
  function finish(keepsFocus: boolean) {
    clearTimeout(leaving.current)
    const { current } = latest
    if (current.name !== 'editing' && current.name !== 'unsent') return
    if (isUnreadable()) return
    const { draft } = current
    const problem = check?.(draft)
    if (problem) {
      go({ name: 'editing', draft, problem })
      if (!place.current) tellRefusal()
      return
    }
    if (JSON.stringify(draft) === JSON.stringify(value)) {
      memory?.forget()
      go({ name: 'shown' })
    } else {
      go({ name: 'saving', draft })
      void save(draft)
    }
    if (keepsFocus) requestAnimationFrame(takeLostFocus)
  }

  return {
    draft: 'draft' in step ? step.draft : value,
    /** Nobody has opened the field since it is there. */
    isUntouched: step === untouched,
    isEditing: step.name === 'editing',
    isSaving: step.name === 'saving',
    isUnsent: step.name === 'unsent',
    problem: 'problem' in step ? step.problem : undefined,
    /** What was written before and never saved. */
    leftDraft: step.name === 'shown' ? memory?.draft : undefined,
    start: () =>
      go({ name: 'editing', draft: 'draft' in latest.current ? latest.current.draft : (memory?.draft ?? value) }),
    change: (draft: Value) => {
      memory?.keep(draft)
      go({ name: 'editing', draft })
    },
    cancel: () => {
      clearTimeout(leaving.current)
      go({ name: 'shown' })
    },
    /** The focus may only have gone on to a list or a calendar of the field. */
    leave: () => {
      clearTimeout(leaving.current)
      leaving.current = setTimeout(() => finish(false))
    },
    stay: () => clearTimeout(leaving.current),
    finish,
  }
}
