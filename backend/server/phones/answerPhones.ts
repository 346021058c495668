import type { Backend, Visit } from '~/backend/server/backend'
import { html } from '~/backend/server/pages/html'
import { isAtThisMachine } from '~/backend/server/pages/isAtThisMachine'
import { serverPage } from '~/backend/server/pages/serverPage'

const styles = `
#telephone { margin-top: 20px; padding: 24px; }
#telephone > * + * { margin-top: 16px; }
#telephone h1 bdi { white-space: nowrap; }
.row { display: flex; gap: 12px; align-items: center; }
.row > :first-child { flex: 1; min-width: 0; }
.row + .row { margin-top: 12px; }
.actions { display: flex; gap: 12px; }
.actions > * { flex: 1; min-height: 48px; }
.red { background: #c21f2c; }
.quiet { background: var(--well); color: var(--text); }
.keys { font: 600 26px/32px "Funnel Display", Arial, sans-serif; letter-spacing: .12em; }
select, textarea { display: block; width: 100%; margin-top: 6px; padding: 10px 12px; border: 1px solid var(--edge); border-radius: 8px;
  background: var(--card); color: inherit; font: 400 16px/24px "Golos Text", Arial, sans-serif; }
label + label { margin-top: 12px; }
.state { font-variant-numeric: tabular-nums; }
`

/** Whoever opens `/phones` with a number is that telephone: calls between it and the workspaces stay on this machine. */
export async function answerPhones(visit: Visit, backend: Backend): Promise<Response> {
  if (!isAtThisMachine(visit, backend)) {
    const text = html`<p class="soft">
      Telephones open only on the machine that runs the server. Start it with TRUST_NETWORK=yes to open them elsewhere.
    </p>`
    return serverPage(
      'Telephone',
      html`<h1>Telephone</h1>
        ${text}`,
      { status: 403, isNarrow: true },
    )
  }
  return serverPage('Telephone', html`<div id="telephone" class="card"></div>`, {
    styles,
    scriptFile: '/telephone.js',
    isNarrow: true,
  })
}
