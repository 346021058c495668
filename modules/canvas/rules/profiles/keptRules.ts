/*
 * Keeps copied rules and the last used profile of each workspace in the local text store, and lets
 * components follow them. Both hooks read through subscribe and change things through write, so
 * components in this tab and in others see the same values.
 */
import { useSyncExternalStore } from 'react'
import type { ProfileBody } from '~/packages/core/templates/rules/profileBody'
import { localText, readJson } from '~/packages/db/textStore'

export type CopiedRules = ProfileBody & { sourceTemplateId?: string; name: string }

const clipboardKey = 'template-rules-clipboard'
/**
 * One key for each workspace, so the last used profile of one doesn't replace that of another.
 */
const lastKeyOf = (source: string) => `template-rules-last:${source}`

/**
 * The browser sends its storage event only to other tabs. Components in the tab that writes are
 * told through this set.
 */
const listeners = new Set<() => void>()

/** Another tab writes into the same store. */
function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  window.addEventListener('storage', listener)
  return () => {
    listeners.delete(listener)
    window.removeEventListener('storage', listener)
  }
}

function write(key: string, value: string | undefined): void {
  if (value === undefined) localText.remove(key)
  else localText.set(key, value)
  // Comes after the change, because the listeners read the store again when called.
  for (const listener of listeners) listener()
}

/** Rules that were copied from a template, here or in another tab. */
export function usePermissionClipboard() {
  // The snapshot is the raw text, which compares equal while nothing changes. Parsing inside would
  // give a new object at each read, and React would render without end.
  const stored = useSyncExternalStore(subscribe, () => localText.get(clipboardKey))
  const payload = readJson<CopiedRules>(stored)
  return {
    payload,
    hasPayload: payload !== undefined,
    copy: (rules: CopiedRules) => write(clipboardKey, JSON.stringify(rules)),
    clear: () => write(clipboardKey, undefined),
  }
}

/** The profile that was used last in a workspace. */
export function useLastUsedProfile(source: string) {
  // Without a workspace there is no key to read, so the result is null and comes out as undefined.
  const id = useSyncExternalStore(subscribe, () => (source ? localText.get(lastKeyOf(source)) : null))
  return {
    lastUsedProfileId: id ?? undefined,
    // Does nothing for an empty source, in keeping with the read above.
    remember: (profileId: string) => source && write(lastKeyOf(source), profileId),
    clear: () => source && write(lastKeyOf(source), undefined),
  }
}
