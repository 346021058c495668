/*
 * Each test makes a team of its own and compares what its members get from the same backend: first
 * a limit that they use up together, then a log entry that only some of them see.
 */
import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'

it('texts a number that members choose six times an hour, whoever of them asks', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const contact_id = crypto.randomUUID()
  await people.owner.client
    .from('hub_contacts')
    .insert({ id: contact_id, workspace_id, first_name: 'Nora' })
    .throwOnError()
  const phone = `+4799${Math.floor(Math.random() * 900_000 + 100_000)}`
  const answers = []
  // The owner asks four times and the editor three. Neither comes to six alone, so the refusal of
  // the seventh request shows that the count is shared.
  for (const { client } of [
    people.owner,
    people.editor,
    people.owner,
    people.editor,
    people.owner,
    people.editor,
    people.owner,
  ]) {
    // A new id each time keeps a request from passing as a repeat of an earlier one.
    const body = { id: crypto.randomUUID(), workspace_id, contact_id, phone }
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    answers.push(await callFunction(client, 'notetaker-send-consent', body))
  }
  expect(answers).toEqual([...Array(6).fill({ success: true }), { refused: 429 }])
})

it('tells who was refused to clock in only to administrators, and to the person', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const row = { workspace_id, action: 'rejected', details: { category: 'compliance', entity_type: 'clock_in' } }
  await people.editor.client.from('activity_log').insert(row).throwOnError()
  const seen = async ({ client }: typeof people.owner) => {
    const rows = client.from('activity_log').select('id').eq('workspace_id', workspace_id).eq('action', 'rejected')
    return (await rows.throwOnError()).data.length
  }
  // The editor wrote the entry and the viewer did not. The viewer gets an empty list, not an
  // error, which `throwOnError` would throw.
  expect([await seen(people.owner), await seen(people.editor), await seen(people.viewer)]).toEqual([1, 1, 0])
})
