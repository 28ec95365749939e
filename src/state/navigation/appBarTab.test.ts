/*
 * Runs paths through the real route definitions and checks the tab that comes out; `undefined`
 * means the path yields no tab, which differs from 'none'.
 */
import { expect, test } from 'vitest'
import { resolveRoute } from './resolveRoute'
import { appBarTab } from './appBarTab'

test.each([
  ['/', 'home'],
  ['/allocations-two/VHJhY2tpbmc=/team', 'home'],
  ['/forms/forms/', 'menu'],
  [resolveRoute('/forms/:tab/:search?', { tab: 'forms', search: '20T/25T' }), 'menu'],
  ['/profile', 'none'],
  ['/profile/leaveRequests/list/upcoming', 'none'],
  ['/timesheet/new/site/1', undefined],
])('%s belongs to %s', (path, tab) => {
  expect(appBarTab(path)).toBe(tab)
})
