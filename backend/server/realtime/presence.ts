type Meta = Record<string, unknown>
export type PresenceState = Record<string, { metas: Meta[] }>
export type PresenceChange = { joins: PresenceState; leaves: PresenceState }

/**
 * Who shows as present in one channel. A person with two tabs stands there twice, under one key.
 *
 * The protocol can tell such entries apart by a reference. But the client loses it as soon as somebody joins under a key
 * that is there already, and would show people for ever who left. So entries carry none, and a change always brings all
 * entries of its key, which take the place of the former ones.
 */
export class Presence<Member> {
  #shown = new Map<Member, { key: string; about: Meta }>()

  get state(): PresenceState {
    const state: PresenceState = {}
    for (const { key, about } of this.#shown.values()) (state[key] ??= { metas: [] }).metas.unshift(about)
    return state
  }

  #changeOf(key: string): PresenceChange {
    const entries = this.state[key]
    return entries ? { joins: { [key]: entries }, leaves: {} } : { joins: {}, leaves: { [key]: { metas: [{}] } } }
  }

  /**
   * Shows a member, or changes what is said of them. The newest entry of a key stands first: pages look at that one, and where a
   * server broke off another one of the same page stays for a while.
   */
  show(member: Member, key: string, about: Meta): PresenceChange {
    this.#shown.delete(member)
    this.#shown.set(member, { key, about })
    return this.#changeOf(key)
  }

  get isEmpty(): boolean {
    return this.#shown.size === 0
  }

  /** Undefined when the member was not shown. */
  hide(member: Member): PresenceChange | undefined {
    const former = this.#shown.get(member)
    this.#shown.delete(member)
    return former && this.#changeOf(former.key)
  }
}
