/*
 * Sends a typed sentence, together with the keys of the apps in the catalogue, to the
 * `workflow-ai-generate` function and opens the nodes that come back as a new, named draft. The
 * nodes travel in the router state of the navigation; no save happens here. The text is cleared
 * only once nodes have arrived, so after a failure or an empty answer it is still there to be
 * reworded.
 */
import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { postFlowEdgeFunction } from '~/shared/flow/triggers/postFlowEdgeFunction'
import { Button } from '~/shared/ui/Button'
import { Input } from '~/shared/ui/Input'
import { showToast } from '~/shared/ui/showToast'
import { automationAddress } from './automationsData'
import type { WorkflowCatalogue } from './useWorkflowCatalogue'

/**
 * Keeps the name within 60 characters: a prompt of 60 passes whole, one of 61 is cut to 57 plus
 * three dots, which makes 60 again.
 */
const nameFrom = (prompt: string) => (prompt.length > 60 ? `${prompt.slice(0, 57)}...` : prompt)

/** Describes an automation in a sentence, and opens the draft that comes of it. */
export function DraftField({ catalogue }: { catalogue: WorkflowCatalogue }) {
  const { t } = useTranslation('automations')
  const navigate = useNavigate()
  const [prompt, setPrompt] = useState('')
  // Holds back the message about an empty field until the first submit.
  const [isTried, setTried] = useState(false)
  const refuse = (title: string) => showToast({ kind: 'error', title })
  const generateFailed = t('flowWorkflows.automations.generateFailed', 'Failed to generate workflow')
  const generate = useMutation({
    mutationFn: async () => {
      // Undefined until the catalogue has loaded; the request goes out all the same.
      const enabled_app_keys = catalogue.query.data?.apps.map(({ app_key }) => app_key)
      const answer = await postFlowEdgeFunction('workflow-ai-generate', { prompt, enabled_app_keys })
      // The mutation reaches `onError` only through a rejected promise, so a refusal by status has
      // to be thrown.
      if (!answer.ok) throw new Error(`workflow-ai-generate ${answer.status}`)
      // The type is a claim, not a check at run time. An answer without `nodes` becomes an empty
      // list, which `onSuccess` reports as a sentence that could not be mapped.
      const { nodes }: { nodes?: WorkflowNode[] } = await answer.json()
      return nodes ?? []
    },
    onSuccess(nodes) {
      if (nodes.length === 0)
        return refuse(t('aiWorkflow.couldNotMap', 'Couldn’t map that to a workflow — try rephrasing'))
      setPrompt('')
      showToast({ title: t('flowWorkflows.automations.generated', 'Workflow generated - review and save') })
      // `setPrompt('')` only asks for a new render, so `prompt` in this closure still holds the
      // text for the name.
      return navigate(automationAddress('new'), { state: { draft: { name: nameFrom(prompt), nodes } } })
    },
    onError: () => refuse(generateFailed),
    meta: { tellsFailure: true },
  })
  const send = () => {
    setTried(true)
    // Trimming serves the test alone: blanks are not sent, but other text goes out as typed.
    if (prompt.trim()) generate.mutate()
  }
  const label = t('describe', 'Say what should happen by itself')
  return (
    <form
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        send()
      }}
      className="flex gap-2"
    >
      <div className="min-w-0 flex-1">
        <Input
          aria-label={label}
          placeholder={t('describeExample', 'Create a task when a deal is won')}
          value={prompt}
          onChange={setPrompt}
          maxLength={2000}
          prefix={<Sparkles size={14} className="text-purple-text" aria-hidden />}
        />
        {isTried && !prompt.trim() && (
          <p role="alert" className="mt-1.5 text-xs text-red-text">
            {t('flowWorkflows.automations.describePrompt', 'Describe the automation you want')}
          </p>
        )}
      </div>
      <Button type="submit" loading={generate.isPending}>
        {t('draft', 'Draft')}
      </Button>
    </form>
  )
}
