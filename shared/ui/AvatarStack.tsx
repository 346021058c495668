import { comma } from '~/packages/core/languages/comma'
import type { AvatarSize } from './Avatar'
import { Faces } from './Faces'
import { Tooltip } from './Tooltip'

type Props = {
  people: { id: string; name: string; url?: string | null }[]
  /** How many faces are shown before the rest becomes a number. */
  max?: number
  size?: AvatarSize
}

export function AvatarStack({ people, max = 4, size = 24 }: Props) {
  // One left over takes no more room as a face than as "+1".
  const shown = people.length > max + 1 ? people.slice(0, max) : people
  const rest = people.slice(shown.length)
  return (
    <Faces people={shown} size={size}>
      {rest.length > 0 && (
        <Tooltip text={rest.map(({ name }) => name).join(comma())}>
          <span
            style={{ height: size, minWidth: size }}
            className="tnum inline-flex items-center justify-center rounded-full bg-muted px-1 text-2xs font-medium text-muted-foreground ring-2 ring-card"
          >
            +{rest.length}
          </span>
        </Tooltip>
      )}
    </Faces>
  )
}
