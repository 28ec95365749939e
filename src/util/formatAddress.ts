export interface AddressParts {
  address1?: string | null
  address2?: string | null
  suburb?: string | null
  state?: string | null
}

/** The known parts on one line; null when only the second line, or nothing, is known. */
export function formatAddress({ address1, address2, suburb, state }: AddressParts): string | null {
  if (!address1 && !suburb && !state) return null
  return [address1, address2, suburb, state].filter(Boolean).join(', ')
}
