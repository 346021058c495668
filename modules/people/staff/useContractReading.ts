import { useMutation } from '@tanstack/react-query'
import type { Employee } from '~/shared/people/employee'

/** Keeps a contract in somebody's file and reads it, also one that was let go over their page before the dialog opened. */
export const useContractReading = () =>
  useMutation({
    mutationFn: async ({ employee, file }: { employee: Employee; file: File }) =>
      (await import('./storeContract')).storeAndRead(employee, file),
    meta: { tellsFailure: true },
  })
