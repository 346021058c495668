import { AvatarStack } from '~/shared/ui/AvatarStack'
import type { Viewer } from '~/modules/create/services/visitors/useOtherViewers'

/** Who else looks at the design just now. */
export function ViewerAvatarStack({ viewers }: { viewers: Viewer[] }) {
  if (viewers.length === 0) return null
  return <AvatarStack people={viewers.map(({ id, name, avatar }) => ({ id, name, url: avatar }))} />
}
