import { type BootErrorRecord, bootErrorKey } from '~/packages/core/boot/bootContract'
import { localText, readJson } from '~/packages/db/textStore'

const quietTime = 30 * 60_000

/** A release that replaced this one, no network, a fault in the application, or nothing that can be named. */
export type FailureKind = 'deploy' | 'offline' | 'bug' | 'timeout'

export type Failure = { kind: FailureKind; record: BootErrorRecord | undefined }

type Signals = { isAssetMissing: boolean; isOnline: boolean | undefined }

export function classify(record: BootErrorRecord | undefined, { isAssetMissing, isOnline }: Signals): FailureKind {
  if (isAssetMissing || record?.k === 'asset') return 'deploy'
  if (isOnline === false) return 'offline'
  return record ? 'bug' : 'timeout'
}

export function currentFailure(): Failure {
  const record = window.__bootErr ?? readJson<BootErrorRecord>(localText.get(bootErrorKey))
  const signals = { isAssetMissing: window.__bootAssetFailed === true, isOnline: navigator.onLine }
  return { kind: classify(record, signals), record }
}

/** Two failures with the same signature are reported once. */
export function errorSignature({ kind, record }: Failure): string {
  const place = record ? `${record.m || ''}|${record.src || ''}:${record.ln || 0}` : ''
  return `${kind}|${place}`.slice(0, 300)
}

/** Only the product's own hosts report by themselves: not a copy on somebody's machine, a preview or a sandbox. */
export function isLiveDomain(host: string, domain: string): boolean {
  if (!domain || host.endsWith(`-sandbox.${domain}`)) return false
  return host === domain || host.endsWith(`.${domain}`)
}

/** The last report of this tab: what it was about, and when. */
export type SentReport = { sig: string; t: number }

export function isReportDue(failure: Failure, sent: SentReport | undefined, now: number): boolean {
  return sent?.sig !== errorSignature(failure) || now - sent.t >= quietTime
}

/** What a person can copy or read out to support. */
export function detailsText(record: BootErrorRecord): string {
  const place = record.src ? `  @ ${record.src}:${Math.trunc(Number(record.ln)) || 0}` : ''
  return [record.m + place, record.st].filter(Boolean).join('\n\n')
}
