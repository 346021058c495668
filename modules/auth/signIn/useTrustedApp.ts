import { useQuery } from '@tanstack/react-query'
import { targetOf, type AppRequest } from '~/modules/auth/services/signIn/appRequest'
import { isTrustedApp } from '~/modules/auth/services/signIn/nextStep'
import { forgetBrandRegistry } from '~/packages/core/brand/brandRegistry'

/** Whether the application that sent a person here may have their sign-in, asked before they type anything. */
export function useTrustedApp(request: AppRequest | undefined) {
  const target = request && targetOf(request)
  const { data, isPending, isFetching, refetch } = useQuery({
    queryKey: ['trusted-app', target],
    queryFn: () => isTrustedApp(request!),
    enabled: Boolean(target),
    staleTime: 0,
  })
  const askAgain = () => {
    forgetBrandRegistry()
    void refetch()
  }
  return { isRefused: data === false, isChecking: Boolean(target) && isPending, isAskingAgain: isFetching, askAgain }
}
