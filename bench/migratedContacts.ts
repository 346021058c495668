import { bench, middleTime } from '~/tools/bench'
import { backendItself, newPerson } from '~/tools/testPeople'

/** Adds contacts up to a position, as the migration does. */
async function addContacts(from: number, to: number) {
  for (let first = from; first < to; first += 5000) {
    const rows = Array.from({ length: Math.min(5000, to - first) }, (_, index) => {
      const sequential_id = 1_000_000 + first + index
      const about = { nickname: `Person ${sequential_id}`, top_plan: 'studio', locale: 'en', workspace_count: '1' }
      return { sequential_id, email: `person${sequential_id}@people.example`, raw_data: about }
    })
    await backendItself().from('migration_contacts').insert(rows).throwOnError()
  }
}

export default bench(async () => {
  const { client, userId } = await newPerson()
  await backendItself().from('platform_users').insert({ user_id: userId, role: 'super_admin' }).throwOnError()
  const newest = { ascending: false }
  const list = () => client.from('migration_contacts').select().order('sequential_id', newest).range(0, 49)
  const readPage = () => list().throwOnError()
  const narrow = () => list().eq('top_plan', 'studio').eq('has_workspace', true).throwOnError()
  await addContacts(0, 2000)
  const few = [await middleTime(readPage), await middleTime(narrow)]
  await addContacts(2000, 200_000)
  const many = [await middleTime(readPage), await middleTime(narrow)]
  const ratio = (index: number) => `${(many[index]! / few[index]!).toFixed(1)} ×`
  return {
    'A page of migrated contacts, 200,000 against 2,000 (at most 2)': ratio(0),
    'The same, narrowed by plan and workspace (at most 2)': ratio(1),
  }
})
