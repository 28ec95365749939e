import { expect, test } from 'vitest'
import {
  complianceTypeLabel,
  formStatusLabel,
  hireTypeLabel,
  leaveTypeLabel,
  orderStatusLabel,
} from './statusLabels'

const label = 'its own'

test.each([
  [orderStatusLabel({ name: 'invoiced' }), 'Invoiced'],
  [orderStatusLabel({ name: 'cancelled' }), 'cancelled'],
  [formStatusLabel({ name: 'action', label }), 'Needs Action'],
  [formStatusLabel({ name: 'constructor', label }), label],
  [hireTypeLabel(1), 'Wet & Labour hire'],
  [hireTypeLabel(3), ''],
  [leaveTypeLabel({ type: 'personal carers', label }), 'Personal carers leave'],
  [leaveTypeLabel({ type: 'parental', label }), label],
  [complianceTypeLabel({ type: 'date_number_expiry', label }), 'Date and Number Expiry'],
  [complianceTypeLabel({ type: 'none', label }), label],
])('%s', (given, expected) => expect(given).toBe(expected))
