// The first stage of the code: all that is needed up to a login. The rest is in second-stage.ts.
import '#features/login/screens.ts';
import './screens.ts';
import { CGlobal } from './start-up.ts';

void CGlobal.start();
