import type { ComponentProps } from 'react'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { PhoneInput } from '~/shared/ui/PhoneInput'

/** The phone number of a record; where this says no country, it is one of the workspace's country. */
export function PhoneField({ countryCode, ...field }: ComponentProps<typeof PhoneInput>) {
  const { currentWorkspace } = useCurrentWorkspace()
  return <PhoneInput {...field} countryCode={countryCode || countryOfWorkspace(currentWorkspace)} />
}
