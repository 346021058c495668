import type { People } from '~/modules/chat/channels/channel'

/** Those whom the chat knows by now. */
export const facesOf = (userIds: readonly string[], people: People) =>
  userIds.flatMap((id) => {
    const person = people.get(id)
    return person ? [{ id, name: person.display_name, shortName: person.shortName, url: person.avatar_url }] : []
  })
