/** The browser's name and version, such as "Safari 14", as its user agent tells them. */
export function getBrowserVersion(
  browser: Pick<Navigator, 'userAgent' | 'appName' | 'appVersion'> = navigator,
) {
  const agent = browser.userAgent
  const [, word = '', number] =
    /(opera|chrome|safari|firefox|msie|trident(?=\/))\/?\s*(\d+)/i.exec(agent) ?? []
  // Trident's own number is not the browser's, which follows "rv".
  if (/trident/i.test(word)) return `IE ${/\brv[ :]+(\d+)/.exec(agent)?.[1] ?? ''}`
  // Opera and Edge also name Chrome, and earlier, so they are looked for separately.
  const relative = word === 'Chrome' && /\b(OPR|Edge)\/(\d+)/.exec(agent)
  if (relative) return `${relative[1]!.replace('OPR', 'Opera')} ${relative[2]}`
  const parts = number ? [word, number] : [browser.appName, browser.appVersion, '-?']
  const version = /version\/(\d+)/i.exec(agent)?.[1]
  // "Version/14.1 Safari/605" gives 14: the number after Safari is not its version.
  if (version) parts[1] = version
  return parts.join(' ')
}
