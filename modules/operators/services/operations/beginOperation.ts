/*
 * Turns the kind of a run into a call of the server function that carries it out. Nothing about
 * the run is returned; its progress is read through the queries in `operationsData`.
 */
import { callFunction } from '~/packages/db/callFunction'
import type { OperationKind } from './operations'

type Wanted = { kind: OperationKind; subject?: string; operation?: string; wishes?: object }

/** Begins a long run. It goes on without the page, and everybody sees it in `OperationsStatusPanel`. */
export async function beginOperation({ kind, subject = '', operation = '', wishes = {} }: Wanted): Promise<void> {
  if (kind === 'health') await callFunction('edge-function-health-check', { action: 'run-all' })
  if (kind === 'source') await callFunction('edge-function-drift-detector', { mode: 'scan' })
  // Wishes are spread last, so `{ all: false }` would replace the default. Only this kind and
  // `cutover` pass wishes on.
  if (kind === 'catalogue') await callFunction('edge-function-cataloguer', { all: true, ...wishes })
  if (kind === 'regions') await callFunction('edge-function-regional-sync', {})
  if (kind === 'migrations') await callFunction('regional-migrations-parity', {})
  if (kind === 'cutover') await callFunction('app-cutover', { operation, app_slug: subject, ...wishes })
  if (kind === 'defaults') await callFunction('app-defaults', { operation, app_slug: subject })
}
