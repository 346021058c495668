import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { requireCoachRight } from './shortPosts/requireCoachRight'

type Figures = {
  people: number
  films: number
  pictures: number
  practice: number
  weeks: { week: string; scripts: number; shared: number }[]
}

/** What the coach of short posts is used for on the whole platform. */
export default edgeFunction(async (call) => {
  await requireCoachRight(call, 'view')
  const [row] = await call.asCaller((sql) => sql.query<{ figures: Figures }>('select glinto_figures() as figures'))
  return row!.figures
})
