import { limiter } from '~/backend/server/limiter'

/** Some links open by a short code or a name, and nobody may find them by trying: of each machine those tries count that open nothing. */
export const misses = limiter(300, 60_000)
