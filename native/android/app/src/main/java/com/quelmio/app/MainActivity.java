package com.quelmio.app;

import android.content.Intent;
import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // Android starts an app that has ended by the link that had started it before: that has counted.
        boolean fromRecents = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || fromRecents) getIntent().setData(null);
        super.onCreate(savedInstanceState);
        // Pages reach under the status bar on older Android, too.
        EdgeToEdge.enable(this);
    }
}
