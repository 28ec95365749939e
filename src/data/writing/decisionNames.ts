/**
 * All that people sign, approve, submit, delete or close. `src/testing/decisions.test.ts` plays each of them against somebody else's
 * change in between, and does not compile without a row for each.
 */
export type DecisionName =
  | 'chargeableItemDeletion'
  | 'diaryItemDeletion'
  | 'formDeletion'
  | 'leaveCancellation'
  | 'leavePhoto'
  | 'noteDeletion'
  | 'olderApproval'
  | 'olderLeaveDeletion'
  | 'olderSignature'
  | 'orderDiary'
  | 'orderStatus'
  | 'progressDeletion'
  | 'pushedShifts'
  | 'reviewedTimesheets'
  | 'siteDiaryDeletion'
  | 'siteDiarySignatures'
  | 'staff'
  | 'timesheet'
