import { type ComponentType, createElement, type ReactNode, Suspense, useEffect, useState } from 'react'
import { AwaitedTexts } from '~/packages/core/languages/AwaitedTexts'
import { useOnline } from '~/packages/core/offline/useOnline'
import { firstQuiet } from '~/packages/db/firstQuiet'
import { loadWithRetry } from './loadWithRetry'
import { whenAtRest } from './whenAtRest'

/**
 * A part that somebody waits for, such as a field to write in. Without a `Suspense` it shows the moment it is fetched, which
 * React otherwise puts off for up to a third of a second. Without a connection it is tried again later. `waiting` stands in its
 * place until then; where a newer release has taken the part away, the page begins anew, as nothing else would end the waiting.
 */
export function promptPart<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  waiting: ReactNode = null,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | undefined
  return function PromptPart(props: Props) {
    const isOnline = useOnline()
    const [Part, setPart] = useState(() => loaded)
    useEffect(() => {
      if (Part) return
      void (waiting ? loadWithRetry(load) : load()).then((part) => {
        loaded = part
        setPart(() => part)
      })
    }, [Part, isOnline])
    if (!Part) return waiting
    return createElement(Suspense, { fallback: waiting }, createElement(Part, props), createElement(AwaitedTexts))
  }
}

/** In milliseconds. */
const pageOpens = 3000
const still = 1000
const breath = 100

const rest = (quiet: number) => new Promise<void>((resolve) => void whenAtRest(resolve, quiet))

const next: (() => Promise<unknown>)[] = []

async function fetchAll(): Promise<void> {
  await firstQuiet()
  await rest(still)
  // The first stays in the list while it is fetched, so that this runs once.
  for (let load = next[0]; load; load = next[0]) {
    await load().catch(() => undefined)
    await rest(breath)
    next.shift()
  }
}

/**
 * Fetches what people often open next once the page stands, so that it opens at once, and without a connection, too. One comes
 * after the other while the hand is still: what it does just then would pay for them.
 */
export function fetchNext(load: () => Promise<unknown>): void {
  setTimeout(() => {
    if (next.push(load) === 1) void fetchAll()
  }, pageOpens)
}

/** A part that people often open next, such as the dialog for a new record. Within parts that many pages bring along it is a
    `promptPart`, and `fetchNext` comes once they are shown. */
export function nextPart<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  fetchNext(load)
  return promptPart(load)
}
