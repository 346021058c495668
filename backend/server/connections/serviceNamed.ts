import type { Backend } from '~/backend/server/backend'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { OutsideService } from './outsideService'

/** A service with its id. Some who ask write "google_drive" for "google-drive". */
export function serviceNamed({ services }: Pick<Backend, 'services'>, name: string): [id: string, OutsideService] {
  const id = name.replaceAll('_', '-')
  const service = services.get(id)
  if (!service) throw new FunctionProblem(404, 'There is no such service')
  return [id, service]
}
