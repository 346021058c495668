import type { ComponentProps } from 'react'
import { FormField, type FieldWords } from './FormField'
import { Input } from './Input'

type Props = FieldWords & Omit<ComponentProps<typeof Input>, 'id' | 'required'>

export function TextField({ label, hideLabel, help, problem, required, ...input }: Props) {
  return (
    <FormField {...{ label, hideLabel, help, problem, required }}>
      {(control) => <Input {...control} {...input} />}
    </FormField>
  )
}
