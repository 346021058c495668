import { expect, it } from 'vitest'
import { callFunction, newPerson, newTeam } from '~/tools/testPeople'

it('advises members without a provider too, from what the task says, and says where that comes from', async () => {
  const { workspaceId, people } = await newTeam('viewer')
  const question = {
    workspaceId,
    mode: 'plan',
    task: { title: 'Fire 400 plates', description: null, due: '2026-05-14', blockers: ['Check the samples'] },
    project: null,
    messages: [],
  }
  const { response } = await callFunction(people.viewer.client, 'project-task-advisor', question)
  expect(response).toMatch(/^AI is not available.*\n\n1\. Finish “Check the samples” first\n(.*\n)*.*2026-05-14/)
  const stranger = await newPerson()
  expect(await callFunction(stranger.client, 'project-task-advisor', question)).toEqual({ refused: 403 })
})
