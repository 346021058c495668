import { useEffect, useMemo, useRef, useState } from 'react'
import type { DecryptedItem } from '~/modules/legal/vault/items/useDecryptedVaultItems'
import { NoBreachService } from '~/modules/legal/vault/tools/breachService'
import { checkPasswordsBreached, type BreachResult } from '~/modules/legal/vault/tools/checkPasswordBreached'
import { vaultHealthReport } from '~/modules/legal/vault/tools/vaultHealthReport'

/** What is wrong with the passwords of a collection, as far as the page can tell by itself. */
export const useVaultHealth = (items: DecryptedItem[]) =>
  useMemo(
    () =>
      vaultHealthReport(
        items.map(({ row, payload }) => ({
          itemId: row.id,
          password: payload.password ?? '',
          passwordUpdatedAt: row.password_updated_at,
        })),
      ),
    [items],
  )

export type Leaks = 'checking' | 'not connected' | { leaked: string[]; unchecked: string[] }

/** Asks for leaks while it is in view. What was not answered counts as not checked, never as safe. */
export function useLeaks(items: DecryptedItem[]): Leaks {
  const [found, setFound] = useState<{ of: string; leaks: Leaks }>()
  const latest = useRef(items)
  useEffect(() => {
    latest.current = items
  })
  // Only what is in them counts: a new mark needs no new answer.
  const of = useMemo(() => items.map(({ row }) => `${row.id} ${row.iv}`).join(), [items])
  useEffect(() => {
    let isStale = false
    const entries = latest.current.flatMap(({ row, payload: { password } }) =>
      password ? [{ itemId: row.id, password }] : [],
    )
    const leaksOf = (results: Map<string, BreachResult>): Leaks => ({
      leaked: entries.flatMap(({ itemId }) => (results.get(itemId)?.breached ? [itemId] : [])),
      unchecked: entries.flatMap(({ itemId }) => (results.has(itemId) ? [] : [itemId])),
    })
    void checkPasswordsBreached(entries)
      .then(leaksOf, (error: unknown) => (error instanceof NoBreachService ? 'not connected' : leaksOf(new Map())))
      .then((leaks) => {
        if (!isStale) setFound({ of, leaks })
      })
    return () => {
      isStale = true
    }
  }, [of])
  return found?.of === of ? found.leaks : 'checking'
}
