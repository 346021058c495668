/*
 * Asks for the company's website, has it analysed, and turns the result into facts for the wizard.
 * A valid address goes through the mutation, whose proposals either open the confirmation list or,
 * when there are none, finish the step with the address alone. Failures are classified and shown
 * in the form, where the user can try again or skip. The facts already known serve as the first
 * value of the field and as the other side of the comparison.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { validateAnswer, websiteOf } from '~/modules/knowledge/services/profile/answers'
import type { BrainProfile } from '~/modules/knowledge/services/profile/brainFiles'
import { classifyEdgeError, type EdgeError } from '~/modules/knowledge/profile/edgeErrors'
import { acceptedFacts, compareCrawlWithWorkspace, type Proposal } from '~/modules/knowledge/profile/prefill'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Problem } from '~/shared/ui/Problem'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  known: Partial<BrainProfile>
  onDone: (facts: Partial<BrainProfile>) => void
  onSkip: () => void
}

/** Reads the company's website, and has what it says confirmed fact by fact. */
export function WebsiteStep({ known, onDone, onSkip }: Props) {
  const { t } = useTranslation('profile')
  const [typed, setTyped] = useState(known.website ?? '')
  const [isTried, setTried] = useState(false)
  // Setting this switches the component from the form to the confirmation. The address is kept
  // with the proposals so that the one that was read is the one handed on.
  const [found, setFound] = useState<{ website: string; proposals: Proposal[] }>()
  const [failure, setFailure] = useState<EdgeError>()
  const read = useMutation({
    mutationFn: async (website: string) => {
      // Clears the classified error of the attempt before, so that a retry does not begin with an
      // outdated message or button label.
      setFailure(undefined)
      const crawl = await callFunction('analyze-website', { url: website })
      // Conflicts come before plain extractions, so the facts that contradict the workspace head
      // the list to be confirmed.
      const { conflicts, extractions } = compareCrawlWithWorkspace(crawl, known)
      return { website, proposals: [...conflicts, ...extractions] }
    },
    // The underlying cause is classified where the error has one, otherwise the error itself.
    // Classification is asynchronous, so isError can be true before failure is set; the form
    // therefore checks both before it shows a message.
    onError: async (error) => setFailure(await classifyEdgeError(error.cause ?? error)),
    meta: { tellsFailure: true },
  })
  // Only the message for a malformed address is replaced, by one with an example. Other problems
  // keep their own text, and a valid address gives undefined.
  const problemOf = (address: string) => {
    const problem = validateAnswer(address, 'url')
    if (problem?.key !== 'profile:answer.url') return problem && t(problem.key, problem.english)
    return t('websiteNeeded', 'Please enter a valid website URL ({{example}})', { example: 'company.example' })
  }
  // Worked out on every render, because Skip needs it too: an address that websiteOf accepts is
  // still saved when the reading is skipped, and onSkip is called only without one.
  const website = websiteOf(typed)
  const submit = () => {
    setTried(true)
    // The pending check keeps a second submit from starting another analysis while one is running.
    if (!website || problemOf(typed) || read.isPending) return
    // This callback is given to mutate rather than to useMutation because React Query then drops
    // it once the component has unmounted. A late result thus cannot answer a question the user
    // has already left.
    read.mutate(website, {
      // Whoever has gone on meanwhile has answered already.
      onSuccess: (result) => (result.proposals.length > 0 ? setFound(result) : onDone({ website: result.website })),
    })
  }
  // In the facts passed on, the website comes after the accepted ones and so wins over any website
  // among them.
  if (found) {
    return (
      <Confirm
        proposals={found.proposals}
        onDone={(accepted) => onDone({ ...acceptedFacts(accepted), website: found.website })}
      />
    )
  }
  return (
    <form
      noValidate
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        submit()
      }}
    >
      <TextField
        autoFocus
        size="lg"
        type="url"
        label={t('website', 'Your website')}
        placeholder="company.example"
        value={typed}
        onChange={setTyped}
        problem={isTried ? problemOf(typed) : undefined}
        disabled={read.isPending}
      />
      {read.isPending && (
        <output className="text-sm text-muted-foreground">
          {t('reading', 'Reading the website. This takes half a minute at most.')}
        </output>
      )}
      {read.isError && failure && (
        <Problem>
          {failure.kind === 'timeout'
            ? t('timeout', 'Website analysis timed out. The site may be slow — try again or skip.')
            : failure.retryable
              ? t('unreadable', 'Unable to analyze this website right now. Please try again or skip this step.')
              : (failure.rawDetail ?? t('notAnalyzed', 'Could not analyze this website. You can skip and continue.'))}
        </Problem>
      )}
      <div className="flex gap-2">
        <Button type="submit" size="lg" variant="primary" loading={read.isPending}>
          {failure?.retryable ? t('common:tryAgain', 'Try again') : t('read', 'Read website')}
        </Button>
        <Button size="lg" variant="ghost" onClick={() => (website ? onDone({ website }) : onSkip())}>
          {t('skip', 'Skip')}
        </Button>
      </div>
    </form>
  )
}

function Confirm({ proposals, onDone }: { proposals: Proposal[]; onDone: (accepted: Proposal[]) => void }) {
  const { t } = useTranslation('profile')
  // Holds the refused fields rather than the accepted ones, so everything starts out checked. With
  // three proposals and one unchecked, Confirm passes on the other two. The second button passes
  // an empty list, whatever is checked.
  const [refused, setRefused] = useState<string[]>([])
  const accepted = proposals.filter(({ field }) => !refused.includes(field))
  return (
    <div className="grid gap-4">
      <p className="text-muted-foreground">
        {t('confirmText', 'This is what your website says. Uncheck what is wrong.')}
      </p>
      <ul className="divide-y rounded-lg border bg-card">
        {proposals.map(({ field, label, value, workspaceValue }) => (
          <li key={field} className="px-4 py-3 text-sm">
            <Checkbox
              label={t(label.key, label.english)}
              value={!refused.includes(field)}
              onChange={(isOn) =>
                setRefused((before) => (isOn ? before.filter((one) => one !== field) : [...before, field]))
              }
            />
            <p className="mt-1 ps-6 wrap-anywhere">{value}</p>
            {workspaceValue && (
              <p className="mt-0.5 ps-6 text-xs text-muted-foreground">
                {t('stands', 'So far: {{value}}', { value: workspaceValue })}
              </p>
            )}
          </li>
        ))}
      </ul>
      <div className="flex gap-2">
        <Button size="lg" variant="primary" onClick={() => onDone(accepted)}>
          {t('confirm', 'Confirm')}
        </Button>
        <Button size="lg" variant="ghost" onClick={() => onDone([])}>
          {t('keepMine', 'Keep what is there')}
        </Button>
      </div>
    </div>
  )
}
