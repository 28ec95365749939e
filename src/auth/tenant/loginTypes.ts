const labels: Record<string, string> = {
  APPLE: 'Apple',
  GOOGLE: 'Google',
  OPENID_CONNECT: 'OpenID Connect',
  PASSWORD: 'Password',
  PASSWORDLESS: 'Passwordless',
}

export const loginTypeLabel = (code: string) => labels[code] ?? code
