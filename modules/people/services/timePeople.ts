import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** Whose hours the person sees: their own, those of everybody below them, and for HR those of all. Some may have left. */
export const recordedPeopleQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['time-people', workspaceId],
    queryFn: () =>
      fetchAllRows(() =>
        backendClient.rpc('time_people', { p_workspace_id: workspaceId }).order('name').order('employee_id'),
      ),
    enabled: workspaceId !== '',
  })
/** Those of them who work here. */
export const timePeopleQuery = (workspaceId: string) =>
  queryOptions({
    ...recordedPeopleQuery(workspaceId),
    select: (people) => people.filter(({ has_left }) => !has_left),
  })
export type TimePerson = AnswerOf<typeof recordedPeopleQuery>[number]
