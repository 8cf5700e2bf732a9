/** What the model sets for the renders to come; the pipeline reads it at every call. */
export interface RenderSettings {
  /** Names of rules to switch off. */
  disableRules?: string[];
  /** Join the lines of formulas before rendering. */
  isCheckFormula?: boolean;
  showTimeLog?: boolean;
}

export const renderSettings: RenderSettings = {};
