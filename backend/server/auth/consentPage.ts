import { html } from '~/backend/server/pages/html'
import { serverPage } from '~/backend/server/pages/serverPage'

export type Person = { id: string; email: string; name: string; job: string | null }

const styles = `
h1 { margin: 24px 0 8px; }
form { margin-top: 24px; }
.people { overflow: hidden; }
.people button { display: flex; align-items: center; gap: 12px; width: 100%; min-height: 56px; padding: 8px 16px; border: 0;
  border-bottom: 1px solid var(--line); background: none; color: inherit; font: inherit; text-align: start; cursor: pointer; }
.people button:last-child { border: 0; }
.people button:hover { background: var(--hover); }
.people button:focus-visible { outline-offset: -2px; }
.people strong { display: block; font-weight: 500; }
.face { flex: none; width: 32px; height: 32px; border-radius: 50%; background: var(--well); color: var(--soft);
  font: 600 12px/32px "Golos Text", Arial, sans-serif; text-align: center; }
.other { display: grid; gap: 16px; padding: 20px; }
.cancel { display: inline-block; margin-top: 24px; }
`

const initials = (name: string) =>
  name
    .split(/\s+/)
    .slice(0, 2)
    .map((word) => word.charAt(0).toUpperCase())
    .join('')

type Consent = {
  /** The provider that this page stands in for. */
  provider: string
  people: Person[]
  seal: string
  /** Where the person came from. */
  address: string
}

export function consentPage({ provider, people, seal, address }: Consent): Response {
  const back = new URL(address)
  back.hash = String(new URLSearchParams({ error: 'access_denied', error_description: 'Sign-in was cancelled' }))
  const sealField = html`<input type="hidden" name="seal" value="${seal}" />`
  const body = html`<h1>Sign in with ${provider}</h1>
    <p class="soft">This machine has no account at ${provider}, so it asks here who you are.</p>
    <form method="post" class="card people">
      ${sealField}
      ${people.map(
        ({ id, name, email, job }) =>
          html`<button name="person" value="${id}">
            <span class="face" aria-hidden="true">${initials(name)}</span>
            <span><strong>${name}</strong><span class="faint">${job ? `${job} · ${email}` : email}</span></span>
          </button>`,
      )}
    </form>
    <form method="post" class="card other">
      <h2>Someone else</h2>
      ${sealField}
      <label>Name<input name="name" autocomplete="name" required maxlength="200" /></label>
      <label>Email address<input name="email" type="email" autocomplete="email" required /></label>
      <button class="button">Continue</button>
    </form>
    <a class="cancel" href="${back.href}">Cancel</a>`
  return serverPage(`Sign in with ${provider}`, body, { isNarrow: true, styles })
}

export function refusalPage(text: string): Response {
  return serverPage(
    'Sign in',
    html`<h1>You cannot sign in here</h1>
      <p class="soft">${text}</p>`,
    {
      isNarrow: true,
      styles,
      status: 400,
    },
  )
}
