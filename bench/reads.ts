import { newDatabase } from '~/backend/server/database/testDatabase'
import { bench } from '~/tools/bench'
import { member } from '~/tools/testPeople'

/** How often `read` is done while some time passes, by several callers at once. */
async function countReads(read: () => PromiseLike<unknown>): Promise<number> {
  const end = performance.now() + 400
  let reads = 0
  const call = async () => {
    for (; performance.now() < end; reads++) await read()
  }
  await Promise.all(Array.from({ length: 10 }, call))
  return reads
}

export default bench(async () => {
  const client = await member('maya')
  const { data: person } = await client.from('profiles').select('user_id').limit(1).single().throwOnError()
  const database = await newDatabase()
  await database.script(`create table people as select '${person.user_id}'::uuid as id, 'Maya' as name`)

  const reads = { backend: 0, database: 0 }
  // Turn by turn, so that a machine that is busy for a while slows both.
  for (let round = 0; round < 6; round++) {
    const readPerson = () => client.from('profiles').select('display_name').eq('user_id', person.user_id).throwOnError()
    reads.backend += await countReads(readPerson)
    reads.database += await countReads(() => database.query('select name from people where id = $1', [person.user_id]))
  }
  await database.close()
  return {
    'Backend reads a second, against the bare database': `${Math.round((reads.backend / reads.database) * 100)} %`,
  }
})
