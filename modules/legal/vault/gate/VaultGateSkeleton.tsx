const bar = 'rounded-full bg-muted'

/** In the place of the form that is on its way. */
export const VaultGateSkeleton = () => (
  <div
    aria-busy
    data-testid="vault-gate-skeleton"
    className="mx-auto grid w-full max-w-md animate-skeleton gap-4 rounded-lg border bg-card p-6"
  >
    <span className="size-11 rounded-lg bg-muted" />
    <span className={`h-4 w-1/2 ${bar}`} />
    <span className={`h-2.5 w-4/5 ${bar}`} />
    <span className="h-8 rounded-md bg-muted" />
    <span className="h-8 rounded-md bg-muted" />
  </div>
)
