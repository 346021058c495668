/*
 * Checks, with nothing mocked, that a large workbook in the older form reads the same before and
 * after it is stored row by row. The file is uploaded by hand, then read first by a person with a
 * viewer's grant and afterwards by the owner, whose reading sets off the renewal.
 */
import { expect, it, vi } from 'vitest'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { cellIn } from '~/modules/sheets/model/packedCells'
import { dataOf } from '~/modules/sheets/model/storedData'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { askProjects, callFunction, newTeam } from '~/tools/testPeople'
import { fetchBook } from './fetchBook'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
const { client } = people.owner

/**
 * Sets the session in the client and in the session store, so that what follows runs as this
 * person.
 */
async function signIn({ session, userId }: (typeof people)['editor']) {
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspace_id, omnar_access_token: session.access_token })
}

it('stores a large workbook of the older form anew once somebody opens it who may edit it', async () => {
  const id = crypto.randomUUID()
  await askProjects(people.owner, 'POST', { id, workspace_id, name: 'Stock', project_type: 'sheet' })
  // Each text holds 99 bullets of three bytes in UTF-8, about 2.7 million bytes in all. Cells
  // keyed by address make up the older form.
  const cells = Object.fromEntries(
    Array.from({ length: 9000 }, (_, at) => [`B${at + 1}`, { value: `Plate ${'•'.repeat(99)}` }]),
  )
  const name = `${workspace_id}/${id}/1.json`
  const file = new Blob([JSON.stringify({ activeSheetId: 'a', sheets: [{ id: 'a', name: 'Stock', cells }] })])
  await client.storage.from('design-content').upload(name, file, { contentType: 'application/json' })
  await askProjects(people.owner, 'PATCH', { id, action: 'bump-version', content_storage_key: name })
  const grant = { design_id: id, email: people.editor.email, role: 'viewer', notify: false }
  await callFunction(client, 'grant-design-access', grant)

  // Reads without the workbook's own reader, so it shows the form of the file and sets off no
  // renewal.
  const stored = async () => (await fetchDesignProject(id))?.content
  const read = async () => {
    const project = await fetchBook(id)
    const [sheet] = dataOf(project ?? {}).sheets
    // B9000 is row 8999 and column 1 counted from 0: the last cell, which a file cut short would
    // lack.
    return [project?.current_version, sheet && cellIn(sheet, 8999, 1)]
  }
  const whole = [1, cells.B9000]
  await signIn(people.editor)
  expect(await read()).toEqual(whole)
  await signIn(people.owner)
  expect(await stored()).toHaveProperty('sheets')
  expect(await read()).toEqual(whole)
  // fetchBook does not wait for the renewal, so the test has to ask repeatedly. The version must
  // still be 1 afterwards.
  await vi.waitFor(async () => expect(await stored()).toHaveProperty('sheetsByRow'), 20_000)
  expect(await read()).toEqual(whole)
})
