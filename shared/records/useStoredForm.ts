import { useState } from 'react'
import { changesOf } from './changesOf'
import { useForm } from './useForm'

/**
 * The form of a stored record that stays open. What is stored meanwhile, by a colleague or by a switch beside it, shows in each
 * field that the person has not changed; what they typed stays.
 */
export function useStoredForm<Values extends object>(stored: Values, rules?: Parameters<typeof useForm<Values>>[1]) {
  const [before, setBefore] = useState(stored)
  const form = useForm(stored, rules)
  const { values, change } = form
  if (Object.keys(changesOf(stored, before)).length > 0) {
    setBefore(stored)
    change({ ...stored, ...changesOf(values, before) })
  }
  return {
    ...form,
    /** Whether it differs from what is stored by now. */
    isChanged: () => JSON.stringify(values) !== JSON.stringify(stored),
    discard: () => change(stored),
  }
}
