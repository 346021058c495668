import { closeToast, showToast } from '~/shared/ui/showToast'

/** Says what is being done for as long as it takes. */
export async function tellWhile<Result>(title: string, work: () => Promise<Result>): Promise<Result> {
  const id = crypto.randomUUID()
  showToast({ id, kind: 'info', title, duration: Infinity })
  try {
    return await work()
  } finally {
    closeToast(id)
  }
}
