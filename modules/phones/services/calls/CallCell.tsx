import { Latin } from '~/shared/ui/Latin'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import type { CallTarget } from './askedCall'
import { CallButton } from './CallButton'

/** A number in a list, with the phone that calls it. */
export const CallCell = ({ target }: { target: CallTarget & { name: string } }) => (
  <span className="flex items-center gap-1">
    <span className="min-w-0 flex-1 truncate">
      <Latin>{formatPhoneForDisplay(target.phone)}</Latin>
    </span>
    <CallButton size="sm" target={target} />
  </span>
)
