import { Skeleton } from '~/shared/ui/Skeleton'

/** In place of a conversation that is on its way. */
export const ConversationSkeleton = () => (
  <div className="p-6">
    <Skeleton size="panel" rows={6} />
  </div>
)
