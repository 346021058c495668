import { useState } from 'react'

type Errors = Record<string, string>

/** What is wrong with a form's fields, by their names: for each field's `problem`. */
export function useFormErrors() {
  const [errors, setErrors] = useState<Errors>({})

  const setError = (field: string, text: string) => setErrors((before) => ({ ...before, [field]: text }))
  const clearError = (field: string) =>
    setErrors((before) => {
      if (!(field in before)) return before
      const { [field]: _, ...rest } = before
      return rest
    })

  return {
    errors,
    hasErrors: Object.keys(errors).length > 0,
    setError,
    clearError,
    clearAll: () => setErrors({}),
    /** Stores what the validator finds, and says whether the value is good. */
    validate<Value>(field: string, value: Value, validator: (value: Value) => string | null | undefined): boolean {
      const text = validator(value)
      if (text) setError(field, text)
      else clearError(field)
      return !text
    },
  }
}
