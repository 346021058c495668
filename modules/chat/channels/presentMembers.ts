import { subscribePresence } from '~/packages/core/people/presence'
import { fetchChannelMembers } from './channelsData'

/** Whom "@here" calls: those of a channel who have the workspace open just now. */
export async function presentMembers(channelId: string, userId: string): Promise<string[]> {
  let present = new Set<string>()
  subscribePresence('people', userId, (people) => (present = people)).release()
  const members = await fetchChannelMembers(channelId)
  return members.flatMap(({ user_id: id }) => (id !== userId && present.has(id) ? [id] : []))
}
