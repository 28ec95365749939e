import { useEffect, useState } from 'react'
import { getProfile } from '#/data/queryapi/reads/people'
import type { Profile } from '#/data/queryapi/records'
import { DataStore } from '#/data/queryapi/stores/DataStore'

async function read(): Promise<Profile | null> {
  const known = DataStore.profile.first as Profile | undefined
  return (await getProfile({ isNewest: true, isQuiet: !!known })) ?? known ?? null
}

/** The user's own record as the server has it now, or as it was read last; null when it can't be had. */
export function useNewestProfile() {
  const [profile, setProfile] = useState<Profile | null>()
  useEffect(() => void read().then(setProfile), [])
  return { profile, retry: () => void read().then(setProfile) }
}
