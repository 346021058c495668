import { bench } from '~/tools/bench'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'

const words =
  'kiln cone glaze cobalt sieve plate bottle shelf thermocouple celadon kaolin whiting silica burner damper'.split(' ')
const sentence = (seed: number) =>
  Array.from({ length: 60 }, (_, at) => words[(seed * 7 + at * at) % words.length]).join(' ')

/** A workspace with so many documents in one folder, five passages in each. */
async function fill(count: number) {
  const team = await newTeam('editor')
  const backend = backendItself()
  const { workspaceId: workspace_id } = team
  const folder_id = crypto.randomUUID()
  await backend.from('document_folders').insert({ id: folder_id, workspace_id, name: 'Recipes' }).throwOnError()
  for (let from = 0; from < count; from += 500) {
    const documents = Array.from({ length: Math.min(500, count - from) }, (_, index) => {
      const id = crypto.randomUUID()
      const metadata = { title: `Recipe ${from + index}` }
      return { id, workspace_id, folder_id, entity_type: 'file', entity_id: id, status: 'indexed', metadata }
    })
    const passages = documents.flatMap(({ id }, index) =>
      [1, 2, 3, 4, 5].map((place) => {
        const rare = (from + index) % 50 === 0 && place === 1 ? ' manganese' : ''
        return { workspace_id, document_id: id, place, body: sentence(from + index + place) + rare }
      }),
    )
    await backend.from('rag_indexed_documents').insert(documents).throwOnError()
    await backend.from('kb_passages').insert(passages).throwOnError()
  }
  return { workspace_id, folder_id, ...team.people.editor }
}

type Filled = Awaited<ReturnType<typeof fill>>

async function quickest(work: () => Promise<unknown>): Promise<number> {
  const times: number[] = []
  for (let turn = 0; turn < 12; turn++) {
    const start = performance.now()
    await work()
    times.push(performance.now() - start)
  }
  return Math.min(...times)
}

const open = ({ workspace_id, folder_id, session }: Filled) =>
  quickest(async () => {
    const query = new URLSearchParams({ workspaceId: workspace_id, folderId: folder_id })
    const headers = { authorization: `Bearer ${session.access_token}` }
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/knowledge-documents?${query}`, { headers })
    if ((await answer.json()).documents.length !== 50) throw new Error('The folder was not read')
  })
const ask = ({ workspace_id, client }: Filled, question: string) =>
  quickest(() => callFunction(client, 'knowledge-search', { workspace_id, question }))

export default bench(async () => {
  const [small, large] = [await fill(100), await fill(10_000)]
  const times = async (measure: (one: Filled) => Promise<number>) => {
    const [few, many] = [await measure(small), await measure(large)]
    return `${(many / few).toFixed(1)} ×`
  }
  return {
    'Opening a folder of 10,000 documents, against 100': await times(open),
    'A rare word in 50,000 passages, against 500': await times((one) => ask(one, 'How much manganese?')),
    'A word that stands in each of them': await times((one) => ask(one, 'cobalt glaze')),
  }
})
