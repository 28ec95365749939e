
      export interface PossibleTypesResultData {
        possibleTypes: {
          [key: string]: string[]
        }
      }
      const result: PossibleTypesResultData = {
  "possibleTypes": {
    "AllocationSignal": [
      "AssetWorkerSignal",
      "ExpiredClientCompetencySignal",
      "ExpiredClientInductionSignal",
      "ExpiredProjectCompetencySignal",
      "ExpiredProjectInductionSignal",
      "MissingClientCompetencySignal",
      "MissingClientInductionSignal",
      "MissingProjectCompetencySignal",
      "MissingProjectInductionSignal",
      "MissingSkillSignal",
      "NotAssetWorkerSignal",
      "OverlappingAllocationSignal",
      "OverlappingLeaveRequestSignal",
      "UnavailabilitySignal",
      "WorkerRoleWorkerSignal"
    ],
    "DailyLogItem": [
      "Timesheet",
      "TrackingAllocation"
    ],
    "PlanningResourceAllocation": [
      "PlanningAssetAllocation",
      "PlanningOperatorAllocation",
      "PlanningWorkerAllocation"
    ],
    "ShiftAllocation": [
      "AssetAllocation",
      "OperatorAllocation",
      "WorkerAllocation"
    ],
    "TimesheetEntry": [
      "Break",
      "Labour"
    ]
  }
};
      export default result;
    