// Until the math layer joins the lines of formulas itself.
export const checkFormula = (text: string, _showTimeLog?: boolean): string => text;
