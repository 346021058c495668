import { useMutation } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'

export type AdvisorMessage = { role: 'user' | 'assistant'; content: string }

type Question = {
  /** The first answer is a plan; what follows is a conversation. */
  mode: 'plan' | 'chat'
  task: { title: string; description: string | null; due: string | null; blockers: string[] }
  project: { name: string } | null
  messages: AdvisorMessage[]
}

/** Asks how to go about a task. */
export function useProjectTaskAdvisor() {
  const workspaceId = useWorkspaceId()
  const { mutateAsync, isPending } = useMutation({
    mutationFn: (question: Question) => callFunction('project-task-advisor', { workspaceId, ...question }, 'response'),
    meta: { tellsFailure: true },
  })
  return { ask: mutateAsync, isThinking: isPending }
}
