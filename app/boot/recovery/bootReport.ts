import { panelReloadsKey, reportSentKey } from '~/packages/core/boot/bootContract'
import { addressWithoutSecrets } from '~/packages/core/errors/addressWithoutSecrets'
import { backendAddress, backendKey, platformDomain } from '~/packages/db/backendSettings'
import { readJson, tabText } from '~/packages/db/textStore'
import { errorSignature, type Failure, isLiveDomain, isReportDue, type SentReport } from './failure'

export function mayReportByItself(failure: Failure): boolean {
  const sent = readJson<SentReport>(tabText.get(reportSentKey))
  return isLiveDomain(location.hostname, platformDomain) && isReportDue(failure, sent, Date.now())
}

function reportOf({ kind, record }: Failure) {
  const time = new Date().toISOString()
  return {
    type: 'bug',
    subject: `Boot failure (${kind}): ${record?.m.slice(0, 140) || 'app never mounted'}`,
    description: 'Automatically filed by the boot-recovery panel — the app failed to mount before the user saw any UI.',
    debugReport: {
      classification: kind,
      bootErr: record ?? null,
      bootAssetFailed: window.__bootAssetFailed === true,
      online: navigator.onLine,
      time,
    },
    user: {},
    metadata: { url: addressWithoutSecrets(location.href), userAgent: navigator.userAgent, timestamp: time },
  }
}

/** Whether the report arrived. It goes straight to the backend: nothing of the application has to work for it. */
export async function sendReport(failure: Failure): Promise<boolean> {
  const isArrived = await fetch(`${backendAddress.replace(/\/+$/, '')}/functions/v1/platform-feedback`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', apikey: backendKey, Authorization: `Bearer ${backendKey}` },
    body: JSON.stringify(reportOf(failure)),
  }).then(
    (response) => response.ok,
    () => false,
  )
  tabText.set(reportSentKey, JSON.stringify({ sig: errorSignature(failure), t: Date.now() }))
  return isArrived
}

/** How often the updating screen has reloaded this tab. */
export function panelReloads(): number {
  return Number.parseInt(tabText.get(panelReloadsKey) ?? '') || 0
}

export function countPanelReload(): void {
  tabText.set(panelReloadsKey, String(panelReloads() + 1))
}
