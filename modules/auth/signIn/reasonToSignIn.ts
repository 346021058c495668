import { type Text, text } from '~/packages/core/text'

type Reason = { title: Text; text: Text }

/** By where somebody wanted to go. */
const reasons: [start: string, reason: Reason][] = [
  [
    '/create/document',
    {
      title: text('login:guestPrompt.signInToDocuments', 'Sign in to create documents'),
      text: text(
        'login:guestPrompt.documentsDescription',
        'Documents are saved to your workspace. Create a free account to start writing.',
      ),
    },
  ],
  [
    '/create/website',
    {
      title: text('login:guestPrompt.signInToWebsites', 'Sign in to build websites'),
      text: text(
        'login:guestPrompt.websitesDescription',
        'Websites are saved to your workspace. Sign in to start building.',
      ),
    },
  ],
  [
    '/create/email',
    {
      title: text('login:guestPrompt.signInToNewsletters', 'Sign in to create emails'),
      text: text(
        'login:guestPrompt.newslettersDescription',
        'Emails are saved to your workspace. Sign in to start designing.',
      ),
    },
  ],
  [
    '/create/editor',
    {
      title: text('login:guestPrompt.signInToSaveDesign', 'Sign in to save your design'),
      text: text('login:guestPrompt.canvasDescription', 'Your design is ready. Sign in to save it to your workspace.'),
    },
  ],
]

/** A design that is there already has its place. */
const isKept = (address: string) => /[?&](design|id)=[^&]/.test(address)

/** Why an account is needed for the page that a visitor has opened, if there is more to say than that. */
export const reasonToSignIn = (redirect: string | null): Reason | undefined =>
  redirect && !isKept(redirect) ? reasons.find(([start]) => redirect.startsWith(start))?.[1] : undefined
