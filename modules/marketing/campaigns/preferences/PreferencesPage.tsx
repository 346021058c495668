/*
 * Lets the holder of a mailed link see and change which mail they get, without signing in. The
 * page loads the stored choice with the token from the link and shows a skeleton, an error with a
 * retry, or the form. The form then keeps its own copy of the choice and posts it with the same
 * token. Leaving everything swaps the form for a farewell view with a field for the reason and a
 * way back.
 */
import { useEffect, useState } from 'react'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { backendAddress } from '~/packages/db/backendSettings'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Textarea } from '~/shared/ui/Textarea'

type Preferences = { campaigns: boolean; series: boolean; global_unsubscribe: boolean }
/**
 * The address is only shown. What goes back on saving is the token, not the email.
 */
type Answer = { workspace: WorkspaceSigns & { name: string }; email: string; preferences: Preferences }

/**
 * Fills the frame while there is no answer, both during loading and after a failure, so that the
 * title can already be shown.
 */
const nobody = { name: '', logo_url: null, brand_logo_url: null, favicon_url: null, brand_favicon_url: null }

async function readPreferences(token: string, signal: AbortSignal): Promise<Answer> {
  // The token is encoded because a character such as + or & would otherwise change the query:
  // "a+b" would commonly be read as "a b".
  const path = `/functions/v1/email-preference-center?token=${encodeURIComponent(token)}`
  const found = await fetch(backendAddress + path, { headers: { 'Content-Type': 'application/json' }, signal })
  // fetch does not reject on a status such as 404 or 500. Without this throw the body of an error
  // would be taken for an answer and drawn as a form.
  if (!found.ok) throw new Error(`Status ${found.status}`)
  return found.json()
}

/** Where somebody outside chooses which mail they get, from the link at the foot of each. */
export function PreferencesPage({ token }: { token: string }) {
  const { t } = useTranslation('preferences')
  const [answer, setAnswer] = useState<Answer>()
  const [hasFailed, setFailed] = useState(false)

  // The number itself is never shown. It is a dependency of the effect below, so that raising it
  // from 0 to 1 loads again with the same token.
  const [tries, setTries] = useState(0)
  useEffect(() => {
    const leaving = new AbortController()
    readPreferences(token, leaving.signal).then(setAnswer, (error: unknown) => {
      // An aborted request rejects as well. Leaving the page or starting another load is no
      // failure, so it is neither logged nor shown.
      if (leaving.signal.aborted) return
      console.error('Error fetching preferences:', error)
      setFailed(true)
    })
    return () => leaving.abort()
  }, [token, tries])

  return (
    <CustomerFrame title={t('title', 'Choose what you get')} workspace={answer?.workspace ?? nobody}>
      <main className="mx-auto w-full max-w-120 flex-1 px-4 py-8 md:py-14">
        {answer ? (
          <Choice token={token} answer={answer} />
        ) : hasFailed ? (
          <ErrorState
            title={t(
              'emailPreferences.unableToLoadDesc',
              'Unable to load your preferences. The link may have expired.',
            )}
            onRetry={() => {
              // The old failure is cleared together with the new try, so the skeleton stands there
              // again until the request settles.
              setFailed(false)
              setTries(tries + 1)
            }}
          />
        ) : (
          <Skeleton rows={4} />
        )}
      </main>
    </CustomerFrame>
  )
}

/**
 * Goes from typing to saving, then to saved or failed. Saved falls back to typing after three
 * seconds, while failed stays until the next save.
 */
type State = 'typing' | 'saving' | 'saved' | 'failed'

function Choice({ token, answer }: { token: string; answer: Answer }) {
  const { t } = useTranslation('preferences')
  // A copy of the loaded choice. Ticking a box changes only this copy, and nothing is stored
  // before save runs.
  const [wanted, setWanted] = useState(answer.preferences)
  const [reason, setReason] = useState('')
  const [state, setState] = useState<State>('typing')
  const { email } = answer
  const workspace = answer.workspace.name

  useEffect(() => {
    if (state !== 'saved') return
    // The cleanup drops the timer when the state changes or the form goes, so an old timer cannot
    // reset a later save.
    const timer = setTimeout(() => setState('typing'), 3000)
    return () => clearTimeout(timer)
  }, [state])

  // Shows the new choice at once and takes it back if the call fails. With both boxes unticked and
  // global_unsubscribe false, next gets global_unsubscribe true, so a plain Save leads to the
  // farewell view too.
  async function save(asked: Preferences) {
    // Who wants neither has left.
    const next = { ...asked, global_unsubscribe: asked.global_unsubscribe || !(asked.campaigns || asked.series) }
    setWanted(next)
    setState('saving')
    try {
      // A reason goes along only with a full unsubscribe, and one made of blanks counts as none.
      const unsubscribe_reason = next.global_unsubscribe && reason.trim() ? reason.trim() : undefined
      await callAsVisitor('/functions/v1/email-preference-center', { token, ...next, unsubscribe_reason })
      setState('saved')
    } catch (error) {
      console.error('Error saving preferences:', error)
      // This is the choice from the render in which the button was pressed, before
      // setWanted(next). After a failed unsubscribe the boxes therefore return as they were, and
      // after a failed return the farewell view does.
      setWanted(wanted)
      setState('failed')
    }
  }
  // Used by both views below, since a save can move the reader from one to the other and its
  // result must show in either.
  const news = (
    <output className="block min-h-5 text-sm text-muted-foreground">
      {state === 'saved' && t('toasts.preferencesSaved', 'Your preferences have been saved')}
      {state === 'failed' && (
        <span className="text-red-text">
          {t('toasts.failedToSave', 'Failed to save preferences. Please try again.')}
        </span>
      )}
    </output>
  )

  // Holds for people who had left before opening the link and for those leaving now. For the
  // latter it appears while the call is still running, because save sets the choice first.
  if (wanted.global_unsubscribe) {
    return (
      <div className="grid gap-4">
        <h1 className="heading text-2xl">
          {t('left', 'You will get no more email from {{workspace}}', { workspace })}
        </h1>
        <p className="text-sm text-muted-foreground">{email}</p>
        <Textarea
          label={t('reason', 'Would you like to say why?')}
          help={t('reasonHelp', 'Only if you like')}
          value={reason}
          onChange={setReason}
        />
        <div>
          <Button size="lg" disabled={!reason.trim()} loading={state === 'saving'} onClick={() => save(wanted)}>
            {t('sendReason', 'Send')}
          </Button>
        </div>
        {news}
        {/* Not where the button to leave was: a second tap there must not bring them back. */}
        <div className="border-t pt-4">
          <Button
            size="lg"
            loading={state === 'saving'}
            onClick={() => save({ campaigns: true, series: true, global_unsubscribe: false })}
          >
            {t('comeBack', 'Get email again')}
          </Button>
        </div>
      </div>
    )
  }
  return (
    <div className="grid gap-5">
      <div>
        <h1 className="heading text-2xl">
          {t('question', 'What would you like to get from {{workspace}}?', { workspace })}
        </h1>
        <p className="mt-1 text-sm text-muted-foreground">{email}</p>
      </div>
      <div className="grid gap-4 rounded-lg border bg-card p-4">
        <Checkbox
          label={t('campaigns', 'News and offers')}
          help={t('campaignsHelp', 'Now and then, to everybody')}
          value={wanted.campaigns}
          onChange={(campaigns) => setWanted({ ...wanted, campaigns })}
        />
        <Checkbox
          label={t('series', 'Emails that follow up')}
          help={t('seriesHelp', 'A few in a row, after a fair or a purchase')}
          value={wanted.series}
          onChange={(series) => setWanted({ ...wanted, series })}
        />
      </div>
      <div className="flex flex-wrap gap-2">
        <Button size="lg" variant="primary" loading={state === 'saving'} onClick={() => save(wanted)}>
          {t('save', 'Save')}
        </Button>
        <Button
          size="lg"
          variant="ghost"
          loading={state === 'saving'}
          onClick={() => save({ ...wanted, global_unsubscribe: true })}
        >
          {t('leave', 'Unsubscribe from everything')}
        </Button>
      </div>
      {news}
    </div>
  )
}
